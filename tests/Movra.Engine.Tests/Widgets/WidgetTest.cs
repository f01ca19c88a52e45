using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

/// <summary>
/// Base class of widget tests. The window is 640 x 1024 pixels, and one UI unit is one pixel. No fonts are loaded, so
/// texts have fixed sizes: relative to the font size, a letter is 0.55 wide, an ideograph 1 wide, and a line 1.36 high.
/// </summary>
public abstract class WidgetTest : HostTest
{
    protected WidgetTest()
        : base(new HostOptions { ContentFolder = "none" }) => Root = UIRoot.Create();

    protected UIRoot Root { get; }

    protected static T Add<T>(SceneObject parent, string name = "") where T : Component, new() =>
        new SceneObject(name, parent).AddComponent<T>();

    protected T Add<T>(string name = "") where T : Component, new() => Add<T>(Root.Object, name);

    protected static PointerEvents Pointer => PointerEvents.Current;

    /// <summary>Adds a touchable widget. Its position is measured from the lower left corner of its parent.</summary>
    protected T AddAt<T>(SceneObject parent, string name, int left, int bottom, int width, int height)
        where T : LayoutBox, new()
    {
        var box = Add<T>(parent, name);
        (box.Width, box.Height, box.Left, box.Bottom) = (width, height, left, bottom);
        box.Object.AddComponent<TouchArea>();
        return box;
    }

    /// <summary>Returns a widget's rectangle in units, measured from the lower left corner of the UI.</summary>
    protected Rect RectOf(LayoutBox box)
    {
        var corners = box.WorldCorners;
        var (low, high) =
            (Root.Transform.InverseTransformPoint(corners[0]), Root.Transform.InverseTransformPoint(corners[2]));
        var half = Root.WindowSize / 2;
        return Rect.FromEdges(Round(low.X + half.X), Round(low.Y + half.Y), Round(high.X + half.X),
            Round(high.Y + half.Y));

        static float Round(float units) => MathF.Round(units, 1);
    }
}
