import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  DoughnutController,
  Legend,
  LinearScale,
  Tooltip,
  defaults,
} from 'chart.js';

Chart.register(ArcElement, BarController, BarElement, CategoryScale, DoughnutController, Legend, LinearScale, Tooltip);
defaults.font.family = 'Roboto, sans-serif';
defaults.locale = 'de-DE';

/** The chart kit with all that our charts need of it. */
export { Chart };
