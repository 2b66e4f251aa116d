/*
 * Each call hands its config unchanged to a Konva constructor and keeps no reference to the
 * result, so adding the node to a parent and destroying it are up to the caller.
 */
import { Injectable } from '@angular/core';
import Konva from 'konva';

/** Makes the shapes of the canvas, so that whoever draws needn't load the kit by himself. */
@Injectable({ providedIn: 'root' })
export class KonvaFactory {
  createStage(config: Konva.StageConfig): Konva.Stage {
    // Konva builds its canvases inside the `container` that the config names.
    return new Konva.Stage(config);
  }

  createLayer(config?: Konva.LayerConfig): Konva.Layer {
    return new Konva.Layer(config);
  }

  createGroup(config?: Konva.GroupConfig): Konva.Group {
    return new Konva.Group(config);
  }

  createTransformer(config?: Konva.TransformerConfig): Konva.Transformer {
    return new Konva.Transformer(config);
  }

  createRect(config?: Konva.RectConfig): Konva.Rect {
    return new Konva.Rect(config);
  }

  createEllipse(config: Konva.EllipseConfig): Konva.Ellipse {
    return new Konva.Ellipse(config);
  }

  createText(config?: Konva.TextConfig): Konva.Text {
    // Without a width in the config the text is as wide as its longest line.
    return new Konva.Text(config);
  }

  createImage(config: Konva.ImageConfig): Konva.Image {
    return new Konva.Image(config);
  }
}
