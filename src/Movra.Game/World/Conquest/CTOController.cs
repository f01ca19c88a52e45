namespace Movra.Game;

/// <summary>The player's progress in the island conquest.</summary>
public class CTOController : XActorBehaviour
{
    /// <summary>The name of the badge that is lit while the player can open a chest.</summary>
    public const string ChestRedPointKey = "lord.conquest";

    /// <summary>The help that the player gets at the start of a level.</summary>
    public enum InitBuff
    {
        normal = 0,
        /// <summary>The player's camps gain soldiers.</summary>
        up = 1,
        /// <summary>The enemy's camps lose soldiers.</summary>
        down = 2,
    }

    [NotInTemplate]
    public InitBuff initBuff { get; set; }

    /// <summary>How many soldiers the start buff adds to or removes from each camp.</summary>
    [NotInTemplate]
    public int buffNum { get; set; }

    /// <summary>The next level that the player has to win.</summary>
    public int CurLevel => PassLevel + 1;

    /// <summary>How many levels the player has won.</summary>
    public int PassLevel => propCtl.GetInt("highAttack.pass");

    private PropController propCtl => Object.GetPropController();

    public bool IsPass(int lv) => PassLevel >= lv;

    /// <summary>Returns 1 for a level that is entered by tapping its island in the city.</summary>
    public int GetEnterType(int level) => ConfigManager.GetConfig("city_level", level)?.GetInt("1.enterType") ?? 0;

    /// <summary>Returns the ids of the opened chests, each with the value 1.</summary>
    public JsonTree? GetRewardFlag() => propCtl.GetSubJsonTree("highAttack.rewardFlag");

    public bool ReceivedReward(string id) => GetRewardFlag()?.GetInt(id) == 1;

    /// <summary>Whether the player can open a chest now.</summary>
    public bool CanOpenChest(string id) =>
        !ReceivedReward(id) && ConfigManager.GetConfig("city_reward", id) is { } chest
        && IsPass(chest.GetInt("score")) && Object.GetZubCityController().castleLevel >= chest.GetInt("lv");

    /// <summary>Returns whether the current level can be played. If not, a message tells the player why.</summary>
    public bool CheckLevel()
    {
        if (ConfigManager.GetConfig("city_level", CurLevel)?.GetInt("1.unlock") is not { } unlock)
            UIMgr.instance.ShowMessage("conquest_all_won");
        else if (Object.GetZubCityController().castleLevel < unlock)
            UIMgr.instance.ShowMessage(
                string.Format(CultureInfo.InvariantCulture, Localization.Get("msg_unlock_castleLv"), unlock));
        else
            return true;
        return false;
    }

    public void EnterScene()
    {
        if (!CheckLevel())
            return;
        UIMgr.instance.CloseUI("WorldMapUI");
        GlobalManager.instance.GotoState("CTO");
    }

    /// <summary>Ends the battle and sends its result to the server.</summary>
    public void ReqLevelPass(int id, bool win)
    {
        CityMapMgr.Instance?.State = CityMapMgr.STATE.End;
        if (!win)
            AddFailTimes(id);
        StartRoutine(SendResult(id, win));
    }

    /// <summary>Opens a chest and shows what the player gets.</summary>
    public void ReqGetReward(string id) =>
        GlobalManager.requestMgr.Request("HighAttackAction.reward", JsonTree.Create("id", id), (_, _, _, reply) =>
        {
            propCtl.m_jsonTree.SetSubJsonTree("highAttack.rewardFlag", reply.GetSubJsonTree("rewardFlag"));
            UpdateChestsRedPoint();
            UIMgr.instance.ShowMessage("word_ClaimSuc");
            UIMgr.instance.CloseUI("GetLevelRewardUI");
            UIMgr.instance.OnEvent("LevelRewardUI", nameof(UILevelReward.UpdateInfo));
            var gains = new JsonTree();
            foreach (var change in reply.GetSubJsonTreeList("syncItem"))
                gains.AddInt(change.GetString("itemId"), change.GetInt("diff"));
            UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null);
        });

    public void AddFailTimes(int lv) => PreferenceStore.Current.SetInt(FailKey(lv), GetFailTimes(lv) + 1);

    /// <summary>Returns how many attempts at a level were lost or given up on this device.</summary>
    public int GetFailTimes(int lv) => PreferenceStore.Current.GetInt(FailKey(lv));

    public override void OnLateStart()
    {
        base.OnLateStart();
        foreach (var path in (ReadOnlySpan<string>)["highAttack", "maincity.building_list.1.build_lv"])
            propCtl.SetPropertyChangeEventListener(path, this, _ => UpdateChestsRedPoint());
        UpdateChestsRedPoint();
    }

    private IEnumerator SendResult(int id, bool win)
    {
        var request = this.StartStepRoutine<ReqResult>(GlobalManager.requestMgr.RequestAsync(
            "HighAttackAction.stat", JsonTree.Create("id", id, "status", win ? 1 : 0), isHandleNetError: true));
        yield return request.routineHandle;
        // The player may have left the conquest before the reply arrived.
        var isInConquest = GlobalManager.instance.currentCTOState is not null;
        if (request.Value is not { error: "ok" } reply)
        {
            // CTOState handles the errors that the server reports. Only an unreadable reply, which contains no data, is
            // handled here.
            if (!isInConquest || request.Value is { res.IsEmpty: false })
                yield break;
            // Waits until the player has closed the error message, because leaving the conquest would close it.
            yield return Wait.Until(static () => !UIMgr.instance.IsUIActive("MessageBox"));
            if (GlobalManager.instance.currentCTOState is not null)
                CTOState.Leave();
            yield break;
        }
        propCtl.SetInt("highAttack.pass", reply.res.GetInt("pass", PassLevel));
        GlobalManager.instance.eventService.FireEvent(CommonEventName.UpdateCTOMapData,
            JsonTree.Create("isPassLevel", win));
        if (isInConquest)
            UICtoResult.Show(id, win);
        else
            GlobalManager.instance.eventService.FireEvent(CommonEventName.UpdateMapView, JsonTree.Empty);
    }

    private void UpdateChestsRedPoint() => Object.GetGuideController().SetHandleState(
        ChestRedPointKey, (ConfigManager.GetConfig("city_reward") ?? JsonTree.Empty).GetKeys().Exists(CanOpenChest));

    private string FailKey(int lv) => $"{propCtl.GetString("lord.uid")}_fail_{lv}";
}
