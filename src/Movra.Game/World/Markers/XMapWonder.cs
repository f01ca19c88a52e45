namespace Movra.Game;

/// <summary>
/// A wonder, ancient fort or ancient city, with its name and its holder's alliance tag. A dome covers it until it can
/// be attacked.
/// </summary>
public sealed class XMapWonder : XMapItem
{
    private const int DaySeconds = 86400;

    protected override string TapTarget => "icon";

    /// <summary>
    /// Whether a small wonder isn't shown yet. In newer kingdoms, small wonders appear only some days before they open.
    /// </summary>
    public static bool IsHidden(JsonTree cell) =>
        cell.GetInt("info.type") == (int)WonderType.Small && PlayerInfo.k >= WorldController.WonderHideSever
        && IsInFuture(cell.GetInt("info.nextOpenTime") - WorldController.WonderHideDay * DaySeconds + 1);

    public override void SetItem(JsonTree data)
    {
        var row = WorldController.GetWonderCfg(data.GetString("info.id"))!;
        var isBig = (WonderType)row.GetInt(
            "type") is WonderType.Big or WonderType.TypeAncientFort or WonderType.TypeAncientCity;
        var openTime = data.GetInt("info.nextOpenTime");
        var isHidden = IsHidden(data);
        ShowSprite("icon", isHidden ? null : row.GetString("pic_key"));
        Show("bigP", IsInFuture(openTime) && isBig);
        Show("smallP", IsInFuture(openTime) && !isBig);
        // Removes the dome when the wonder opens, because the server doesn't report that as a change of the cell.
        if (IsInFuture(openTime))
            TimerMgr.instance.SetEndTimeTimer(this, StringPool.Get($"wonder{pos.X},{pos.Y}"), openTime,
                () => SetItem(info));
        Child<XCountdown>("name").StopCountDown();
        ShowName(WithAllianceTag(data.GetString("gN"), Localization.Get(row.GetString("name_key"))),
            IsHeldByFoe(data)
                ? MapColors.FoeSite
                : IsOwnAlliance(data.GetString("gid")) ? MapColors.AlliedSite : MapColors.Other);
        if (isHidden && openTime - TimeMgr.instance.GetTimeStamp() is var secondsLeft)
            Child<XCountdown>("name").StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft));
    }

    protected override void OnTap() => UIWonderCastle.Show(info);

    private static bool IsHeldByFoe(JsonTree data) => GlobalManager.IS_ANCIENT
        ? MapColors.IsAncientFoe(data.GetInt("ancientPrePosKid"))
        : data.GetInt("info.crossKid") is > 0 and var originKingdom
            && Player.GetCrossWarController()
                .GetPreKid() != (originKingdom == data.GetInt("k") ? PlayerInfo.k_lord : originKingdom);
}
