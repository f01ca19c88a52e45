namespace Movra.Game;

/// <summary>Hides a replayed unit and shows it again.</summary>
public sealed class HiddenController : XBattleSmartBehaviour
{
    public void Hidden() => Object.GetAvatarController().SetVisible(false);

    public void CancelHidden() => Object.GetAvatarController().SetVisible(true);
}
