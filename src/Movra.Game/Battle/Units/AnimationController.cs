namespace Movra.Game;

/// <summary>A unit's animation states.</summary>
public class AnimationController : XBattleSmartBehaviour
{
    /// <summary>Clips come with their models.</summary>
    public static void GetPreLoadResources(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
    }

    public SceneObject attach_top => Object;

    public SceneObject attach_hitpoint => Object;

    public void Play(string name, bool restart, JsonTree? cfg)
    {
    }

    public void PlayQueue(string name)
    {
    }
}
