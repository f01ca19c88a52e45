namespace Movra.Game;

/// <summary>Leads to the scenes in which characters follow and patrol.</summary>
public sealed class Hub : Component
{
    public string FollowSceneName = "";
    public string PatrolSceneName = "";

    [Callable]
    public void StartFollowScene() => GameHost.Current.Scenes.Load(FollowSceneName);

    [Callable]
    public void StartPatrolScene() => GameHost.Current.Scenes.Load(PatrolSceneName);
}
