namespace Movra.Game;

/// <summary>Base of the screens about heroes.</summary>
public abstract class HeroScreen : ActorScreen
{
    /// <summary>Lets the campaign map show its arrow again after a hero screen has closed.</summary>
    protected static void ShowLevelArrow() =>
        GlobalManager.main_actor?.FireEvent(CommonEventName.Show_Level_Arrow, JsonTree.Create("isShow", true));
}
