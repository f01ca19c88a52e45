namespace Movra.Game;

/// <summary>What the screens about heroes reach for.</summary>
public abstract class HeroScreen : XUI
{
    protected HeroScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static HeroController Heroes => Player.GetHeroController();

    protected static GuideController Points => Player.GetGuideController();

    protected static ZubItemController Bag => Player.GetZubItemController();

    protected static void TriggerGuide(string trigger, string info) => GlobalManager.instance.guideMgr?.TriggerGuide(trigger, info);

    /// <summary>Lets those who wait for the heroes' screens to close point at the campaign again.</summary>
    protected static void AnnounceLevelArrow() =>
        GlobalManager.main_actor?.FireEvent(CommonEventName.Show_Level_Arrow, JsonTree.Create("isShow", true));

    /// <summary>Gives a list an element for each item.</summary>
    protected static void Fill<T>(XList list, IReadOnlyList<T> items, Action<SceneObject, T> fill)
    {
        list.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            fill(list[i].Object, items[i]);
    }
}
