namespace Movra.Game;

/// <summary>Base class of the screens that show the wall's durability.</summary>
public abstract class WallScreen : TroopScreen
{
    protected static JsonTree WallInfo => Store.GetSubJsonTree("wall_data.wall_info") ?? JsonTree.Empty;

    protected static bool IsBurning => City.WallFireSecondsLeft > 0;

    protected static bool IsDamaged => WallInfo.GetInt("hp") < WallInfo.GetInt("max_hp");

    /// <summary>Requests the wall's current state from the server and shows it.</summary>
    [Callable]
    public void UpdateUI() => City.WallView(WhileOpen(_ => UpdateInfo()));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateInfo, "wall_data", "maincity.building_list");
    }

    protected abstract void UpdateInfo();

    /// <summary>Shows the wall's durability. While the wall burns, the number and the bar keep falling.</summary>
    protected void ShowDurability()
    {
        var (hp, maxHp, lossPerSecond) =
            (City.WallDurability, WallInfo.GetInt("max_hp"), BuildingEffect.GetInt("cut_back"));
        var (bar, counter) = (xWidget<XProgressSlideBar>("Durability"), xWidget<XNumIncrease>("CurValue"));
        bar.Stop();
        counter.StopIncrease();
        xWidget<ProgressBar>("Durability").Value = TroopTable.Ratio(hp, maxHp);
        xWidget<Sprite>("Durability/fore")
            .SetSpriteName(IsBurning ? "image_cao_hong" : IsDamaged ? "image_cao_huang" : "image_cao_lv");
        SetText("CurValue", Math.Min(hp, maxHp));
        SetText("MaxValue", $"/{maxHp:N0}");
        SetActive("zhaohuo", IsBurning);
        // Doesn't start the animations if the durability can't fall any further. They would end at once, and their
        // callback would send another request each time.
        if (!IsBurning || hp <= 0 || lossPerSecond <= 0)
            return;
        var seconds = Math.Min(hp / lossPerSecond, City.WallFireSecondsLeft);
        counter.StartIncrease(hp, lossPerSecond, hp - seconds * lossPerSecond, UpdateUI);
        bar.StartProgress(hp / lossPerSecond, maxHp / lossPerSecond, true);
    }
}
