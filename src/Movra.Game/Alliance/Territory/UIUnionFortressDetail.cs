using static Movra.Game.FlagState;

namespace Movra.Game;

/// <summary>
/// Shows the durability and state of an alliance's fort or flag, with buttons to repair, defend, attack or demolish it.
/// </summary>
public class UIUnionFortressDetail : WorldScreen
{
    private int curHp, maxHp;

    private MAP_TP m_tp => (MAP_TP)Args.GetInt("tp");

    private static bool IsOfficer => Union.status >= UnionRank.R4;

    /// <param name="msg">Contains "k", "x", "y", "tp" and "buildId", and for repairs also "mapCellData" and
    /// "mapDetail".</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("UnionFortressDetailUI", msg);

    /// <param name="data">The server's message about a building. Messages about other buildings are ignored.</param>
    [Callable]
    public void UpdateView(JsonTree? data)
    {
        if (data?.GetSubJsonTree("flagInfo") is not { } info || info.GetPosition() != Args.GetPosition())
            return;
        var site = new SiteRecord(info);
        if (site.Status == FLAG_STATE_REMOVE)
        {
            CloseUI();
            return;
        }
        var isHeldByUs = Union.gid != "" && info.GetString("gid", Args.GetString("mapDetail.gid")) == Union.gid;
        var (isBurning, isDamaged) = (site.Status == FLAG_STATE_FIRE, site.Status == FLAG_STATE_DAMAGE);
        SetActive("view", true);
        // Offers an attack on a burning building that another alliance holds, and repairs for any other burning or
        // damaged building.
        ActivateOnly("MiddleInfo", isBurning && !isHeldByUs ? "BurnView" : isBurning || isDamaged ? "DamagedView" : "");
        SetActive("DestoryBtn", IsOfficer && site.Status is FLAG_STATE_NORMAL or FLAG_STATE_DAMAGE);
        SetActive("AddBtn", isDamaged || isBurning && info.GetInt("firstFinishTime") != 0);
        SetText("UnionDes", Text(m_tp == MAP_TP.GUILD_FLAG ? "desc_flag_clan2" : "desc_forteresse_clan2"));
        SetText("State", Text(site.Status == FLAG_STATE_BUILDING ? "Maincity_62" : site.IsInactive ? "word_invalid"
            : isDamaged ? "word_damage" : "word_normal"));
        RunBar(site);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", () => SiteRecord.ShowRules(m_tp, "word_explain"));
        OnTap("DestoryBtn", () => World.DestoryUnionBuilding(Args.GetInt("k"), Args.GetInt("x"), Args.GetInt("y")));
        OnTap("AddBtn", () =>
        {
            var (k, x, y) = Args.GetPosition();
            if (Check(IsOfficer, "msg_leaderNofficer_only"))
                UIUnionResourceItem.Show(enItemType.UNION_BUILD_HP, curHp, maxHp, k, x, y, null);
        });
        OnTap("RallyAtkBtn", () =>
        {
            if (CheckCanRally())
                ConfirmWar(() =>
                {
                    CloseUI();
                    UIWorldRallySelectTime.Show(Args.GetInt("k"), Args.GetInt("x"), Args.GetInt("y"), null);
                });
        });
        OnTap("AtkBtn", () => ConfirmAttack(Args, MARCH_TP.MARCH_TP_ATK_PLAYER, presets => UISelectArmyToMarch.Show(
            MARCH_TP.MARCH_TP_ATK_PLAYER, Args, formation =>
            {
                SendMarch(Args, MARCH_TP.MARCH_TP_ATK_PLAYER, formation, 0);
                CloseUI();
            }, null, presets)));
        CloseOnTap("ReinforceBtn", () =>
            UIUnionBuildingBuild.Show(m_tp, Args.GetSubJsonTree("mapCellData"), Args.GetSubJsonTree("mapDetail")));
    }

    protected override void Draw()
    {
        SetText("title", ZubUnionController.GetUnionBuildingName(Args.GetString("buildId")));
        xWidget<XSiteBanner>("banner").Show(Args.GetString("buildId"));
        xWidget<XCountdown>("RepairCountdown").StopCountDown();
        SetActive("view", false);
        SetActive("DestoryBtn", false);
        World.REQ_GROUP_BUILD_VIEW(Args.GetInt("k"), Args.GetInt("x"), Args.GetInt("y"));
    }

    private void RunBar(SiteRecord site)
    {
        var (bar, countdown) = (xWidget<XBurnSliderBar>("Progress"), xWidget<XCountdown>("RepairCountdown"));
        var isBeingRepaired = site is { Status: FLAG_STATE_DAMAGE, SecondsLeft: > 0 };
        maxHp = site.MaxHp;
        ShowHp(site.Hp);
        countdown.StopCountDown();
        SetActive("RepairCountdown", isBeingRepaired);
        if (isBeingRepaired)
        {
            countdown.RunUntil(Now + site.SecondsLeft, CloseUI, left => ShowHp((int)site.GetHpAt(left)));
        }
        else if (site.Status == FLAG_STATE_FIRE)
        {
            Burn(site.Hp, maxHp);
            bar.StartBurn(site.BurnSpeed, site.Hp, maxHp, Burn);
        }

        void ShowHp(int hp)
        {
            bar.SetProgress(hp, maxHp, site.BarSprite);
            SetHp(hp);
        }

        void Burn(int hp, int _)
        {
            var (key, time) = site.GetFireEnd(hp);
            SetText("State", $"[BB0303]{Text(key)} {time}[-]");
            SetHp(hp);
        }
    }

    private void SetHp(int hp) =>
        UIMgr.instance.OnEvent(UIUnionResourceItem.Screen, nameof(UIUnionResourceItem.UpdateHp), curHp = hp);
}
