namespace Movra.Game;

/// <summary>What the screens about heroes reach for.</summary>
public abstract class HeroScreen : ActorScreen
{
    /// <summary>Lets those who wait for the heroes' screens to close point at the campaign again.</summary>
    protected static void AnnounceLevelArrow() =>
        GlobalManager.main_actor?.FireEvent(CommonEventName.Show_Level_Arrow, JsonTree.Create("isShow", true));
}
