namespace Movra.Game;

/// <summary>Base of the campaign's screens, with helper methods that they share.</summary>
public abstract class CampaignScreen : HeroScreen
{
    protected const string SoundVolumeSetting = OtherManager.Voice_Sound;

    protected static MainlineController Campaign => Player.GetMainlineController();

    protected static GuaJiController IdleRewards => Player.Need<GuaJiController>();

    /// <summary>Returns the screen's timeline after removing everything from it.</summary>
    protected TimeSequence ResetTimeline()
    {
        var timeline = Object.CheckAddComponent<TimeSequence>();
        timeline.Clear();
        return timeline;
    }

    protected static void ShowItem(SceneObject cell, ID_Count item)
    {
        var box = cell.NeedInChildren<XZubViewBox>();
        if (item.id == "EXP_L")
            box.SetExp(item.count, item.id);
        else
            box.SetItem(item.id, item.count, needMask: true, needClear: true);
    }

    /// <summary>Shows an object enlarged, then shrinks it to its normal size.</summary>
    protected static void PopIn(SceneObject obj, float scale, float seconds)
    {
        obj.SetActive(true);
        obj.SetScale(scale);
        Tween.Scale(obj, Vector3.One, seconds);
    }

    protected static void ShowTexture(Picture picture, string path)
    {
        if (ResourceManager.LoadTexture(path) is { } texture)
            picture.Texture = texture;
    }

    protected void ShowItems(string listName, IReadOnlyList<ID_Count> items) =>
        xWidget<XList>(listName).Refill(items, ShowItem);
}
