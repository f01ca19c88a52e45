namespace Movra.Game;

public partial class UIMgr
{
    public bool isInputEnabled => PointerEvents.Current.Enabled;

    /// <summary>Nothing can be touched until <see cref="EnableInput"/>, however often this was called.</summary>
    public void DisableInput() => PointerEvents.Current.Enabled = false;

    public void EnableInput() => PointerEvents.Current.Enabled = true;
}
