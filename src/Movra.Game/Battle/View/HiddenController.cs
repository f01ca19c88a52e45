namespace Movra.Game;

/// <summary>Hides a replayed unit for a time.</summary>
public sealed class HiddenController : XBattleSmartBehaviour
{
    public void Hidden() => Object.GetAvatarController().SetVisible(false);

    public void CancelHidden() => Object.GetAvatarController().SetVisible(true);
}
