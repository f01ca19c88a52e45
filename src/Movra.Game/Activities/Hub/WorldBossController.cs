namespace Movra.Game;

/// <summary>Sends the requests for the world boss event.</summary>
public class WorldBossController : ActivityControllerBase
{
    public void ViewWorldBoss(UIEventCallback? cb) => Request("WorldBossAction.view", cb);

    public void ViewWorldBossRank(UIEventCallback? cb) => Request("WorldBossAction.ranking", cb);
}
