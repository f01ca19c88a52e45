namespace Movra.Game;

/// <summary>The companions' hall. Lists all companions and starts visits to them.</summary>
public class UILover : LoverScreen
{
    private static bool HasGirl => Lovers.MarriedGirlsNum() > 0;

    private static bool CanVisitAll => HasGirl && City.castleLevel >= Rules.GetInt("call_a");

    public static void Show() => Open("LoverUI");

    /// <summary>Opens the hall or, if it is still locked, shows how to unlock it.</summary>
    public static void ShowIfUnlocked()
    {
        var features = Player.GetFeatureController();
        if (features.CheckFeatureIsUnlock("B33"))
            Show();
        else
            ShowMessage(features.GetUnlockTip("B33"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMain.PlayMusic();
        TaskManager.instance.waitTask = null;
        // Frees the companions' models and room pictures, because they are large.
        ResourceManager.UnloadUnusedResources(false, true);
    }

    [Callable]
    public void UpdateInfo()
    {
        var calls = Lovers.GetCurCall();
        SetText("callTimes", NameValue("lover_16", $"{calls}/{LoverController.MaxCall}"));
        SetGrey(FindChild("AllBtn"), !CanVisitAll);
        SetGrey(FindChild("RandBtn"), calls < 1);
        xSubObject("RandBtn").SetGuideCount(calls);
        xSubObject("RestoreBtn").SetGuideCount(Items.GetItemCount(LoverController.LOVE_DAN));
        SetActive("AllBtn", calls >= 1);
        SetActive("RestoreBtn", calls < 1);
        SetActive("recovery", calls < 1);
        if (calls < 1)
            xWidget<XCountdown>("reTime").StartCountdown(Lovers.CallRecoverRemainning(), null, false);
    }

    /// <summary>Updates the badges.</summary>
    [Callable]
    public void CheckRed()
    {
        foreach (var card in xWidget<XList>("list"))
            card.Object.SetGuidePoint(Lovers.IsMarried(card.Object.Name) && Lovers.HasRed(card.Object.Name));
        xSubObject("SearchBtn").SetGuidePoint(Lovers.ChildRed());
        xSubObject("HomeBtn").SetGuidePoint(Lovers.KnightRed(LoverController.AllKnights) || Lovers.HasProposals);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetText("reLabel", NameValue("lover_AutoRecover", ""));
        OnTap("DetailBtn", static () => ShowRules("lover_11"));
        OnTap("SearchBtn", OpenChildren);
        CloseOnTap("HomeBtn", UILoverHome.Show);
        CloseOnTap("StreetBtn", UISearchLover.Show);
        OnTap("DanceBtn", UILoverDance.Show);
        OnTap("RestoreBtn",
            static () => UIUseLoverItem.Show(LoverController.LOVE_DAN, LoverController.GetMaxRefills("CALL", 3), null));
        OnTap("RandBtn", static () =>
        {
            if (Lovers.GetCurCall() < 1 || !HasGirl)
                ShowMessage(Lovers.GetCurCall() < 1 ? "lover_summon_tip1" : "lover_20");
            else
                Lovers.RequestCallRand();
        });
        OnTap("AllBtn", static () =>
        {
            if (CanVisitAll)
                Lovers.RequestCallAll();
            else
                ShowMessage(HasGirl ? Text("msg_unlock_castleLv", Rules.GetInt("call_a")) : "lover_20");
        });
        RedrawOn(UpdateInfo, "ladyInfo.CallNum");
        RedrawOn(UpdateGirlInfo, "ladyInfo.PYList");
        RedrawOn(CheckRed, "ladyInfo.SkillList", "bagView.item_list");
        Listen(LoverController.ProposalsChanged, CheckRed);
        // The player may have reached the VIP level that a companion requires.
        UIMgr.instance.eventService.SetEventListener("ui_close.VIPUI", this, _ =>
        {
            if (HasPlayer && IsActive())
                Draw();
        });
    }

    protected override void Draw()
    {
        UpdateGirlInfo();
        UpdateInfo();
        SetGrey(FindChild("SearchBtn"), ChildrenLockReason is not null);
        Lovers.RequestCheckNewLady(WhileOpen(_ =>
        {
            UpdateGirlInfo();
            UpdateInfo();
            PointIfGuided(TASK_SUB_TYPE.GIRL_LOVE, "RandBtn");
        }));
        PlayMusic(HallMusic);
        PlayVoice("sound_WH_1");
    }

    private static void ShowCompanion(SceneObject card, string id)
    {
        var row = LoverController.GetCompanionRow(id);
        var lover = Lovers.Lover(id);
        var hasJoined = Lovers.IsMarried(id);
        var (favour, needed) = (lover.GetInt("D1"), row.GetInt("train_limit"));
        card.Name = id;
        ShowPicture(card, "bg", $"girlBg/{id}_bg");
        ShowPicture(card, "icon", $"bust/{id}{Lovers.GetGenderSuffix(id)}");
        card.SetText("npcName", Lovers.NameOf(id));
        card.SetText("npcDesc", Text(row.GetString("desc_bg") + Lovers.GetGenderSuffix(id)));
        SetGrey(card.FindDeep("bg"), !hasJoined);
        SetGrey(card.FindDeep("icon"), !hasJoined);
        card.SetActive("infoBox", hasJoined);
        card.SetText("d2", NameValue("child_9", lover.GetInt("D2")));
        card.SetText("d3", NameValue("lover_13", lover.GetInt("D3")));
        card.SetActive("unlock", !hasJoined);
        card.SetText("unlock", GetUnlockCondition("city_lv", "castle_castlelv")
            ?? GetUnlockCondition("vip_lv", "VIP_unlocked_lv")
            ?? GetUnlockCondition("cross_war", "gril_unlock_desc") ?? "");
        card.SetActive("favour", !hasJoined && needed > 0);
        ShowProgress(card, "favour", favour, needed);
        card.SetListener(() =>
        {
            if (Lovers.IsMarried(id))
                UILoverDetails.Show(id);
            else
                UILoverLock.Show(id);
        });

        string? GetUnlockCondition(string column, string text) =>
            row.GetInt(column) >= 1 ? Text(text, row.GetInt(column)) : null;
    }

    private void UpdateGirlInfo()
    {
        xWidget<XList>("list").Fill(Lovers.GetAllGirlsId(), ShowCompanion);
        CheckRed();
    }
}
