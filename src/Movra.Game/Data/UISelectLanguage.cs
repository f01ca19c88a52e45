namespace Movra.Game;

/// <summary>
/// Lets the player select the languages of the game and the chat, or the language of an alliance. A callback receives
/// the selection.
/// </summary>
public sealed class UISelectLanguage : XUI
{
    // The space below the list. The larger one has room for the choice of the chat's language.
    private const int SmallBottomMargin = 118;
    private const int LargeBottomMargin = 282;
    private const int MaxListHeight = 528;

    private Show_Type type;
    private UIEventCallback? cb;
    private XList m_list = null!;
    private string m_select = "";
    private bool m_SelectedLocalLang;
    private bool last_selected_local_lang;

    public UISelectLanguage() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public enum Show_Type
    {
        Union = 1,
        Game = 2,
    }

    /// <summary>Lets the player select the game's language. The callback receives its key as "lang".</summary>
    public static void ShowGameLanguage(UIEventCallback? cb) => Show(Show_Type.Game, cb);

    /// <summary>Lets the player select the language of an alliance. The callback receives its name as "lang".</summary>
    public static void ShowSelectUnionLanguage(UIEventCallback? cb) => Show(Show_Type.Union, cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        type = e.ps.GetEnum<Show_Type>("type");
        cb = e.ps.GetUIEventCallback("cb");
        m_select = "";
        // The player can choose between the game's and the device's language for the chat, but only if they differ.
        var hasChatChoice = type == Show_Type.Game
            && LocalizationMgr.languageShortCode != LocalizationMgr.os_lang_short;
        last_selected_local_lang = hasChatChoice && Store?.GetString("chat_l") == LocalizationMgr.os_lang_short;
        ChooseChatLanguage(last_selected_local_lang);
        ShowChatChoice(hasChatChoice);
        if (type == Show_Type.Game)
            ShowGameLanguages();
        else
            ShowUnionLanguages();
        // Adapts the height of the window to the list.
        topFrame!.Need<LayoutBox>().Height +=
            Math.Min(m_list.Object.Need<LayoutBox>().Height, MaxListHeight) - xWidget<LayoutBox>("Container").Height;
        if (m_list.FirstOrDefault(entry => entry.Object.Name == m_select) is { } current)
            m_list.Object.GetComponentInParent<ScrollView>()!.Show(current.Object, instant: true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_list = xWidget<XList>("list");
        xButton("btn").SetListener(Confirm);
        SetClickListener("language_local_set", () => ChooseChatLanguage(true));
        SetClickListener("language_local_game", () => ChooseChatLanguage(false));
    }

    private static PropController? Store =>
        GlobalManager.main_actor != null ? GlobalManager.main_actor.FindPropController() : null;

    private static void Show(Show_Type type, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("SelectLanguageUI", JsonTree.Create("type", (int)type, "cb", cb));

    private void SetClickListener(string child, Action listener) => xButton(child).SetListener(listener);

    private void ChooseChatLanguage(bool useDeviceLanguage)
    {
        m_SelectedLocalLang = useDeviceLanguage;
        Object.Need("language_local_set/check").SetActive(useDeviceLanguage);
        Object.Need("language_local_game/check").SetActive(!useDeviceLanguage);
    }

    private void ShowChatChoice(bool shown)
    {
        var margin = shown ? LargeBottomMargin : SmallBottomMargin;
        Object.Need("Container2").SetActive(shown);
        xWidget<LayoutBox>("Container").Bottom = margin;
        xWidget<LayoutBox>("buttomInfo").Height = margin - 2;
    }

    private void ShowGameLanguages()
    {
        var languages = LocalizationMgr.instance.GetSupportedLanguageList();
        var names = ConfigManager.GetConfig("union_language");
        Fill(languages.Count, i =>
        {
            var lang = languages[i].GetString("lang");
            var id = LocalizationMgr.instance.GetZubLangID(lang);
            var row = id == "" ? null : names?.GetSubJsonTree(id);
            var text = row is null ? Localization.Get(languages[i].GetString("name")) : row.GetString("name");
            if (row?.GetString("English") is { Length: > 0 } english)
                text += $" ({english})";
            return (lang, text, lang == LocalizationMgr.language);
        });
    }

    private void ShowUnionLanguages()
    {
        var current = Store?.GetString("group.lang");
        var rows = (ConfigManager.GetConfig("union_language") ?? JsonTree.Empty)
            .Where(pair => pair.Value is JsonTree row && row.GetInt("open_or_not") == 1)
            .OrderBy(pair => ((JsonTree)pair.Value!).GetInt("sort"))
            .ToList();
        Fill(rows.Count, i =>
        {
            var name = ((JsonTree)rows[i].Value!).GetString("name");
            return (name, Localization.Get(name), rows[i].Key == current);
        });
    }

    private void Fill(int count, Func<int, (string Name, string Text, bool IsCurrent)> getEntry)
    {
        m_list.Clear();
        m_list.Resize(count);
        for (var i = 0; i < m_list.count; i++)
        {
            var entry = m_list[i].Object;
            var (name, text, isCurrent) = getEntry(i);
            entry.Name = name;
            entry.Need("Label").Need<Label>().Text = text;
            entry.SetListener(() => Select(name));
            SetChecked(entry, isCurrent);
            if (isCurrent)
                m_select = name;
        }
    }

    private void Select(string name)
    {
        m_select = name;
        foreach (var widget in m_list)
            SetChecked(widget.Object, widget.Object.Name == name);
    }

    private static void SetChecked(SceneObject entry, bool selected) => entry.Need("check").SetActive(selected);

    private void Confirm()
    {
        CloseUI();
        if (m_select == "")
            return;
        if (type == Show_Type.Game && GlobalManager.main_actor != null
            && GlobalManager.main_actor.FindOtherController() is { } requests)
        {
            if (m_SelectedLocalLang != last_selected_local_lang)
                requests.SetLocalDeviceLang(
                    m_SelectedLocalLang ? LocalizationMgr.os_lang_short : LocalizationMgr.languageShortCode);
            if (!m_SelectedLocalLang)
                requests.SetLocalDeviceLang(LocalizationMgr.GetLanguageShortCode(m_select));
        }
        cb?.Invoke(JsonTree.Create("lang", m_select));
    }
}
