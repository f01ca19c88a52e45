namespace Movra.Game;

/// <summary>A wonder or checkpoint, with its holder, under a dome until it can be fought for.</summary>
public sealed class XMapWonder : XMapItem
{
    private const int DaySeconds = 86400;

    protected override string Target => "icon";

    /// <summary>Whether a small wonder of a young kingdom is still too far from opening to be seen.</summary>
    public static bool IsHidden(JsonTree cell) =>
        cell.GetInt("info.type") == (int)WonderType.Small && PlayerInfo.k >= WorldController.WonderHideSever
        && LiesAhead(cell.GetInt("info.nextOpenTime") - WorldController.WonderHideDay * DaySeconds + 1);

    public override void SetItem(JsonTree data)
    {
        var row = WorldController.GetWonderCfg(data.GetString("info.id"))!;
        var isBig = (WonderType)row.GetInt(
            "type") is WonderType.Big or WonderType.TypeAncientFort or WonderType.TypeAncientCity;
        var opening = data.GetInt("info.nextOpenTime");
        var isHidden = IsHidden(data);
        ShowSprite("icon", isHidden ? null : row.GetString("pic_key"));
        Show("bigP", LiesAhead(opening) && isBig);
        Show("smallP", LiesAhead(opening) && !isBig);
        Child<XCountdown>("name").StopCountDown();
        ShowName(Tagged(data.GetString("gN"), Localization.Get(row.GetString("name_key"))),
            IsFoes(data)
                ? MapColours.FoeSite
                : IsOwnAlliance(data.GetString("gid")) ? MapColours.AlliedSite : MapColours.Other);
        if (isHidden && opening - TimeMgr.instance.GetTimeStamp() is var left)
            Child<XCountdown>("name").StartCountdown(left, XCountdown.GetModeBySeconds(left));
    }

    protected override void OnTap() => UIWonderCastle.Show(info);

    private static bool IsFoes(JsonTree data) => GlobalManager.IS_ANCIENT
        ? MapColours.IsAncientFoe(data.GetInt("ancientPrePosKid"))
        : data.GetInt("info.crossKid") is > 0 and var origin
            && Player.GetCrossWarController().GetPreKid() != (origin == data.GetInt("k") ? PlayerInfo.k_lord : origin);
}
