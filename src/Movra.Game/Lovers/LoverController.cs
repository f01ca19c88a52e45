namespace Movra.Game;

/// <summary>The player's companions and children.</summary>
public partial class LoverController : XActorBehaviour
{
    public void initInfo(JsonTree ladyInfo) => Log.Info(ladyInfo.ToString());
}
