using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class Panel
{
    /// <summary>
    /// Whether a point in the world lies within the visible area of this panel and of all panels that contain it.
    /// </summary>
    public bool ShowsPoint(Vector3 worldPoint)
    {
        for (LayoutBox? r = this; r is not null; r = r.ParentBox)
            if (r is Panel { _clips: true } panel)
            {
                var local = panel.Transform.InverseTransformPoint(worldPoint);
                if (!panel.LocalRect.Contains(new Vector2(local.X, local.Y)))
                    return false;
            }
        return true;
    }
}
