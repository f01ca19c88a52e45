namespace Movra.Game;

/// <summary>Measures the delay of each server URL, and lets the player switch to the fastest.</summary>
public sealed class UINetworkCheck : XUI
{
    private const string Screen = "NetworkCheckUI";
    private const string NoSignalSprite = "xinhao_duan";

    private readonly List<int> m_httpUrlDelays = [];
    private readonly List<int> m_tcpUrlDelays = [];
    private List<string> m_httpUrls = [];
    private List<string> m_tcpUrls = [];
    private XList m_httpList = null!;
    private XList m_tcpList = null!;
    private Button m_ok = null!;

    public UINetworkCheck()
    {
        modal = MODAL_TYPE.MODAL_WITH_DARK;
        animationMode = ANIMATION_MODE.SCALE;
    }

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    /// <summary>
    /// Returns the index of the smallest delay, or -1 if all URLs failed. If several are equal, returns the first.
    /// </summary>
    public static int SelectFastIndex(List<int> delays)
    {
        var fastest = -1;
        for (var i = 0; i < delays.Count; i++)
            if (delays[i] >= 0 && (fastest < 0 || delays[i] < delays[fastest]))
                fastest = i;
        return fastest;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_httpUrls = ResourceManager.GetUrls("server_url");
        m_tcpUrls = ResourceManager.GetUrls("socket_server_url");
        ResetResults(m_httpList, m_httpUrls, m_httpUrlDelays);
        ResetResults(m_tcpList, m_tcpUrls, m_tcpUrlDelays);
        StopAllRoutines();
        StartRoutine(MeasureAllUrls());
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_httpList = xWidget<XList>("HttpCheckList");
        m_tcpList = xWidget<XList>("TcpCheckList");
        m_ok = xButton("OK");
        m_ok.SetListener(SwitchToFastestUrls);
    }

    private static void ResetResults(XList list, List<string> urls, List<int> delays)
    {
        delays.Clear();
        list.Resize(urls.Count);
        for (var i = 0; i < urls.Count; i++)
            ShowResult(list, i, "--");
    }

    private static void ShowResult(XList list, int index, string result, string? signalSprite = null)
    {
        var name = string.Format(CultureInfo.InvariantCulture, Localization.Get("network_line"), index + 1);
        list[index].GetWidget<Label>("name").Text = Localization.NameValue(name, result);
        list[index].Object.Need("gauge").SetActive(signalSprite != null);
        if (signalSprite != null)
            list[index].GetWidget<Sprite>("signal").SetSpriteName(signalSprite);
    }

    private IEnumerator MeasureAllUrls()
    {
        m_ok.Enabled = false;
        yield return MeasureUrls(m_httpList, m_httpUrls, m_httpUrlDelays, NetworkCheckMgr.instace.CheckHttpDelayAsync);
        yield return MeasureUrls(m_tcpList, m_tcpUrls, m_tcpUrlDelays, NetworkCheckMgr.instace.CheckTcpDelayAsync);
        m_ok.Enabled = true;
    }

    private IEnumerator MeasureUrls(XList list, List<string> urls, List<int> delays, Func<string, IEnumerator> measure)
    {
        for (var i = 0; i < urls.Count; i++)
        {
            ShowResult(list, i, Localization.Get("in_test"));
            var measurement = this.StartStepRoutine<JsonTree>(measure(urls[i]));
            yield return measurement.routineHandle;
            var result = measurement.Value ?? JsonTree.Empty;
            var delay = result.GetInt("ping_val", -1);
            delays.Add(delay);
            var error = result.GetString("error", Localization.Get("err_code_12")).ReplaceLineEndings("");
            ShowResult(list, i, delay < 0 ? Markup.Escape(error) : $"{delay}ms",
                delay < 0 ? NoSignalSprite : XTcpStatus.GetSignalSprite(delay));
        }
    }

    private void SwitchToFastestUrls()
    {
        var (httpIndex, tcpIndex) = (SelectFastIndex(m_httpUrlDelays), SelectFastIndex(m_tcpUrlDelays));
        if (httpIndex >= 0)
            ResourceManager.ChangeServerUrl(httpIndex);
        if (tcpIndex >= 0 && GlobalManager.main_actor is { IsDestroyed: false } actor)
            actor.GetComponent<ZubSocketController>()?.ChangeSocketUrl(tcpIndex);
        if (httpIndex >= 0 || tcpIndex >= 0)
            UIMgr.instance.ShowMessage("best_network_line");
        if (httpIndex >= 0 && tcpIndex >= 0)
            NetworkCheckMgr.instace.SendNetworkSpeed(m_httpUrls, m_httpUrlDelays, m_tcpUrls, m_tcpUrlDelays);
        CloseUI();
    }
}
