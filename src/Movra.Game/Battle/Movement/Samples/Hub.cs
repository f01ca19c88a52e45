namespace Movra.Game;

/// <summary>Opens the sample scenes in which characters follow a target or patrol.</summary>
public sealed class Hub : Component
{
    public string FollowSceneName = "";
    public string PatrolSceneName = "";

    [Callable]
    public void StartFollowScene() => GameHost.Current.Scenes.Load(FollowSceneName);

    [Callable]
    public void StartPatrolScene() => GameHost.Current.Scenes.Load(PatrolSceneName);
}
