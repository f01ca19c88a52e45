namespace Movra.Game;

/// <summary>Marks an entrance as locked: dims it and shows a lock.</summary>
public sealed class XLockMark : Component
{
    private static readonly Color s_dim = new(0.7f, 0.7f, 0.75f);

    public List<Widget> dimmed { get; set; } = [];

    public SceneObject? mark { get; set; }

    [NotInTemplate]
    public bool isLocked
    {
        get => mark != null && mark.ActiveSelf;
        set
        {
            mark?.SetActive(value);
            foreach (var widget in dimmed)
                widget.Color = value ? s_dim : Color.White;
        }
    }
}
