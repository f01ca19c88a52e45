namespace Movra.Game;

// Requests for the peace shield, and the warning of approaching attacks.
public partial class ZubBuffController
{
    /// <summary>
    /// Half the number of seconds for which a pending request for the peace shield blocks another one.
    /// </summary>
    private const float MinRequestInterval = 3;

    private const int Marching = 2;
    private const int Hostile = 1;

    private RoutineHandle? m_peaceRequest;

    /// <summary>The last reply about allied troops in the player's city; null while a new reply is awaited.</summary>
    [NotInTemplate]
    public JsonTree? helpFormation { get; private set; }

    /// <summary>
    /// Blocks another request for the peace shield until this time plus <see cref="MinRequestInterval"/>. 0 if no reply
    /// is awaited.
    /// </summary>
    [NotInTemplate]
    public double reqHelpFormationTime { get; private set; }

    /// <summary>
    /// Raises the peace shield, unless the castle's level is too low, the lord wears a relic ("hallow") or a request is
    /// pending. Asks first if allied troops are in the city or the player has prisoners.
    /// </summary>
    public void RequestSetPeaceBuff(UIEventCallback? cb)
    {
        var needed = ConfigManager.GetConfig("kelda_rule")?.GetInt("peace_unlock") ?? 0;
        if (Object.GetZubCityController().GetBuildLv(EnumBuildName.Castle) < needed)
            UIMgr.instance.ShowMessage(
                string.Format(CultureInfo.InvariantCulture, Localization.Get("msg_unlock_castleLv"), needed));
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
    /// Checks whether an attack on the player is approaching, then calls back. If there is one, the player has to
    /// confirm first.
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
