namespace Movra.Game;

/// <summary>Helper methods to add and position widgets on the map.</summary>
internal static class MapWidgets
{
    public static SceneObject Add(SceneObject parent, string template)
    {
        var created = GlobalManager.CreateTemplate(parent, template)!;
        created.SetLayerRecursively(parent.Layer);
        return created;
    }

    /// <summary>Returns the angle of a direction in degrees, from 0 to 360, counter-clockwise from the right.</summary>
    public static float AngleOf(Vector2 direction) =>
        (float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)) + 360) % 360;

    public static void Stretch(this Widget widget, Vector2 from, Vector2 to)
    {
        widget.Width = (int)Vector2.Distance(from, to);
        widget.Transform.LocalPosition = new Vector3((from + to) / 2, 0);
        widget.Transform.LocalEulerAngles = new Vector3(0, 0, AngleOf(to - from));
    }
}
