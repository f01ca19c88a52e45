using System.Numerics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Engine.Particles;
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;

namespace Movra.Shot;

internal static partial class WidgetGallery
{
    private const float SceneDistance = 100;

    /// <summary>
    /// Moves the scene of each camera out of the widget tree. A scene inside a picture is drawn into that picture, at
    /// twice the resolution. Any other scene fills the window. If a widget's tag is the name of a figure in that scene,
    /// the widget is placed above the figure.
    /// </summary>
    private static void FillFigures(SceneObject sheet)
    {
        foreach (var (index, camera) in sheet.GetComponentsInChildren<Camera>().Index())
        {
            var scene = camera.Object.Parent!.Transform;
            var picture = scene.Object.Parent!.GetComponent<Picture>();
            var layer = picture is null ? Layers.Default : Layers.Get($"Sheet_{index}");
            scene.Object.SetParent(null, keepWorld: false);
            (scene.LocalPosition, scene.LocalScale) =
                (new Vector3(picture is null ? 0 : SceneDistance * (index + 2), 0, 0), Vector3.One);
            scene.Object.SetLayerRecursively(layer);
            camera.CullingMask = scene.Object.GetComponentsInChildren<Light>()[0].CullingMask = 1 << layer;
            if (picture is not null)
                picture.Texture = camera.Target = new RenderTexture(2 * picture.Width, 2 * picture.Height);
            foreach (var widget in sheet.GetComponentsInChildren<Widget>())
                if (picture is null && widget.Object.Tag != ""
                    && scene.Object.FindDeep(widget.Object.Tag) is { } figure)
                {
                    var viewportPosition = camera.WorldToViewport(figure.Need("Attach_Top").Transform.Position);
                    widget.Transform.LocalPosition = new Vector3(
                        MathF.Round((viewportPosition.X - 0.5f) * 640), MathF.Round((viewportPosition.Y - 0.5f) * 1024),
                        0);
                }
        }
    }

    /// <summary>Arranges the scene, and restarts its effects shortly before the screenshot is taken.</summary>
    private static void FillFx(SceneObject sheet)
    {
        var scene = sheet.Need("scene");
        FillFigures(sheet);
        Tween.Value(0, 1, 0.85f, static _ => { }, scene).Then(() =>
        {
            scene.BroadcastMessage("OnCreateObject");
            scene.GetComponentsInChildren<ParticleSystem>().ForEach(static particles => particles.Restart());
        });
    }
}
