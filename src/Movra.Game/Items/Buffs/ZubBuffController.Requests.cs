namespace Movra.Game;

// Requests for the peace shield, and the warning of approaching attacks.
public partial class ZubBuffController
{
    /// <summary>
    /// A pending request for the peace shield blocks further requests for twice this number of seconds.
    /// </summary>
    private const float MinRequestInterval = 3;

    private const int Marching = 2;
    private const int Hostile = 1;

    private RoutineHandle? m_peaceRequest;

    /// <summary>The last reply about allied troops in the player's city; null while a new reply is awaited.</summary>
    [NotInTemplate]
    public JsonTree? helpFormation { get; private set; }

    /// <summary>
    /// While a reply about allied troops is awaited, another request for the peace shield is refused until <see
    /// cref="MinRequestInterval"/> seconds after this time. Otherwise 0.
    /// </summary>
    [NotInTemplate]
    public double reqHelpFormationTime { get; private set; }

    /// <summary>
    /// Raises the peace shield, unless the castle's level is too low, the lord wears a relic ("hallow") or a request is
    /// pending. Asks first if allied troops are in the city or the player has prisoners.
    /// </summary>
    public void RequestSetPeaceBuff(UIEventCallback? cb)
    {
        var requiredLevel = ConfigManager.GetConfig("kelda_rule")?.GetInt("peace_unlock") ?? 0;
        if (Object.GetZubCityController().GetBuildLv(EnumBuildName.Castle) < requiredLevel)
            UIMgr.instance.ShowMessage(
                string.Format(CultureInfo.InvariantCulture, Localization.Get("msg_unlock_castleLv"), requiredLevel));
        else if (Object.GetHallowrController().getCurHallow() is not null)
            UIMgr.instance.ShowMessage("msg_paix_04");
        else if (Time.Now >= reqHelpFormationTime + MinRequestInterval)
        {
            // Stops the coroutine of a previous request whose reply was lost. Otherwise the next reply would resume
            // both coroutines.
            if (m_peaceRequest is not null)
                StopRoutine(m_peaceRequest);
            m_peaceRequest = StartRoutine(SetPeaceBuff(cb));
        }
    }

    public void RequestDelPeaceBuff() =>
        GlobalManager.requestMgr.Request("WorldwarAction.delPeaceBuff", new JsonTree(), null);

    /// <summary>
    /// Calls back if no attack on the player is approaching. Otherwise asks the player first, and only calls back if
    /// the player agrees.
    /// </summary>
    public IEnumerator CheckTip(StdCallbackFunc cb)
    {
        JsonTree? reply = null;
        Object.Need<WatchTowerController>().GetArmyInfoLog(info => reply = info);
        while (reply is null)
            yield return null;
        var now = Now;
        var isAttacked = reply.GetSubJsonTreeList("log").Exists(march =>
            march.GetInt("type") == Marching && march.GetInt("offensive.end_time") > now
                && march.GetInt("offensive.tp") == Hostile);
        if (isAttacked)
        {
            var choice = this.StartStepRoutine<string>(
                UIMgr.instance.ShowOKCancelMessageBoxAsync(Localization.Get("WarCraze_tips2")));
            yield return choice.routineHandle;
            if (choice.Value != "ok")
                yield break;
        }
        cb();
    }

    private IEnumerator SetPeaceBuff(UIEventCallback? cb)
    {
        helpFormation = null;
        Object.GetWorldController().ReqEmbassyHelp();
        reqHelpFormationTime = Time.Now + MinRequestInterval;
        while (helpFormation is null)
            yield return Wait.EndOfFrame;
        reqHelpFormationTime = 0;
        if (helpFormation.GetSubJsonTreeList("helpFormation.soldier").Sum(troop => troop.GetInt("v")) >= 1)
        {
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("notice_paix_01"), SendRequest, null);
            yield break;
        }
        var prison = this.StartStepRoutine<ReqResult>(Object.GetZubCityController().PrisonViewAsync());
        yield return prison.routineHandle;
        if (prison.Value is not { error: "ok" } result)
            yield break;
        if (result.res.GetObjectList("jailList").Count > 0)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("notice_release_prisoner"), SendRequest, null);
        else
            SendRequest();

        void SendRequest() =>
            GlobalManager.requestMgr.Request("WorldwarAction.setPeaceBuff", new JsonTree(),
                (_, _, _, reply) => cb?.Invoke(reply));
    }
}
