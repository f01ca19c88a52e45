namespace Movra.Game;

/// <summary>Lists the game's languages and, after asking the player, changes to the selected one.</summary>
public sealed class UISelectLang : XUI
{
    private static readonly Color s_currentColor = new(0.55f, 0.94f, 0.4f);

    private StdCallbackFunc? m_cb;
    private XList m_list = null!;
    private string m_currentLang = "";
    private string m_currentLangName = "";

    public UISelectLang()
    {
        modal = MODAL_TYPE.MODAL_WITH_DARK;
        isNeedGoBack = true;
    }

    /// <param name="cb">Called when the screen closes.</param>
    public static void Show(StdCallbackFunc? cb) => UIMgr.instance.ShowUI("SelectLangUI", JsonTree.Create("cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_currentLang = LocalizationMgr.language;
        m_cb = e.ps.GetObject("cb") as StdCallbackFunc;
        Fill();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_cb?.Invoke();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_list = xWidget<XList>("lang_list");
        xButton("Ok").SetListener(Confirm);
    }

    private void Fill()
    {
        var languages = LocalizationMgr.instance.GetSupportedLanguageList();
        m_list.Resize(languages.Count);
        for (var i = 0; i < m_list.count; i++)
        {
            var (lang, name) = (languages[i].GetString("lang"), languages[i].GetString("name"));
            var label = m_list[i].Object.NeedInChildren<Label>();
            label.SetTextKey(name);
            label.Color = lang == m_currentLang ? s_currentColor : Color.White;
            m_list[i].Object.FindSubObject("check")?.SetActive(lang == m_currentLang);
            var clicks = m_list[i].Object.Need<Button>().Handlers;
            clicks.Clear();
            clicks.Add(() => Choose(lang, name));
        }
    }

    private void Choose(string lang, string name)
    {
        (m_currentLang, m_currentLangName) = (lang, name);
        Fill();
    }

    private void Confirm()
    {
        if (m_currentLang == LocalizationMgr.language)
        {
            CloseUI();
            return;
        }
        var question = string.Format(
            CultureInfo.InvariantCulture, Localization.Get("s_prompt_switch_language"),
            Localization.Get(m_currentLangName));
        UIMgr.instance.ShowOKCancelMessageBox(
            question, () =>
                GlobalManager.instance.StartRoutine(LocalizationMgr.instance.SwitchLanguage(m_currentLang)), null);
    }
}
