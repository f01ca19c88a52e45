namespace Movra.Game;

/// <summary>The requests of the world boss.</summary>
public class WorldBossController : EventRequests
{
    public void ViewWorldBoss(UIEventCallback? cb) => Fetch("WorldBossAction.view", cb);

    public void ViewWorldBossRank(UIEventCallback? cb) => Fetch("WorldBossAction.ranking", cb);
}
