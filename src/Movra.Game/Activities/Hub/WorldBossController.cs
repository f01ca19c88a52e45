namespace Movra.Game;

/// <summary>The requests of the world boss.</summary>
public class WorldBossController : ActivityControllerBase
{
    public void ViewWorldBoss(UIEventCallback? cb) => Request("WorldBossAction.view", cb);

    public void ViewWorldBossRank(UIEventCallback? cb) => Request("WorldBossAction.ranking", cb);
}
