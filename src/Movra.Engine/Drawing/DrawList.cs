namespace Movra.Engine.Drawing;

/// <summary>All drawables of the running host. Components join when they are enabled and leave when they are disabled.</summary>
public sealed partial class DrawList
{
    private readonly List<IDrawable> _drawables = [];

    public static DrawList Current => GameHost.Current.Service<DrawList>();

    public IReadOnlyList<IDrawable> All => _drawables;

    public void Add(IDrawable drawable) => _drawables.Add(drawable);

    public void Remove(IDrawable drawable) => _drawables.Remove(drawable);
}
