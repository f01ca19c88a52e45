namespace Movra.Game;

public partial class UIMgr
{
    public bool isInputEnabled => PointerEvents.Current.Enabled;

    /// <summary>
    /// Blocks all touches until <see cref="EnableInput"/> is called. Calls aren't counted: one call of EnableInput is
    /// always enough.
    /// </summary>
    public void DisableInput() => PointerEvents.Current.Enabled = false;

    public void EnableInput() => PointerEvents.Current.Enabled = true;
}
