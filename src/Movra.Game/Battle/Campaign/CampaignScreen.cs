namespace Movra.Game;

/// <summary>Base of the campaign's screens, with the helpers that they share.</summary>
public abstract class CampaignScreen : HeroScreen
{
    protected const string SoundVolumeSetting = OtherManager.Voice_Sound;

    protected static MainlineController Campaign => Player.GetMainlineController();

    protected static GuaJiController IdleRewards => Player.Need<GuaJiController>();

    /// <summary>Returns the screen's timeline after clearing it.</summary>
    protected TimeSequence GetEmptyTimeline()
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

    /// <summary>Shows an object enlarged and shrinks it to its normal size.</summary>
    protected static void PopIn(SceneObject go, float scale, float seconds)
    {
        go.SetActive(true);
        go.SetScale(scale);
        Tween.Scale(go, Vector3.One, seconds);
    }

    protected static void ShowTexture(Picture picture, string path)
    {
        if (ResourceManager.LoadTexture(path) is { } texture)
            picture.Texture = texture;
    }

    protected void ShowItems(string list, IReadOnlyList<ID_Count> items) =>
        xWidget<XList>(list).Refill(items, ShowItem);
}
