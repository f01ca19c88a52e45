namespace Movra.Game;

/// <summary>Putting widgets on the map.</summary>
internal static class MapWidgets
{
    public static SceneObject Add(SceneObject parent, string template)
    {
        var made = GlobalManager.CreateTemplate(parent, template)!;
        made.SetLayerRecursively(parent.Layer);
        return made;
    }

    /// <summary>Degrees from the right, against the clock, from 0 to 360.</summary>
    public static float AngleOf(Vector2 way) => (float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) + 360) % 360;

    public static void Stretch(this Widget widget, Vector2 from, Vector2 to)
    {
        widget.Width = (int)Vector2.Distance(from, to);
        widget.Transform.LocalPosition = new Vector3((from + to) / 2, 0);
        widget.Transform.LocalEulerAngles = new Vector3(0, 0, AngleOf(to - from));
    }
}
