namespace Movra.Game;

public partial class UIMgr
{
    public bool isInputEnabled => PointerEvents.Current.Enabled;

    /// <summary>
    /// Blocks all touches until <see cref="EnableInput"/> is called. One call of it is enough, however often this was
    /// called.
    /// </summary>
    public void DisableInput() => PointerEvents.Current.Enabled = false;

    public void EnableInput() => PointerEvents.Current.Enabled = true;
}
