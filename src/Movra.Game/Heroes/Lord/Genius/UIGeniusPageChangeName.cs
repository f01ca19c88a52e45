namespace Movra.Game;

/// <summary>Renames a talent page or a march preset (a saved team of heroes).</summary>
public class UIGeniusPageChangeName : LordScreen
{
    public const int TalentPage = 1, MarchPreset = 2;
    private const int MaxLength = 12;

    private int type;
    private int m_id;
    private UIEventCallback? m_cb;

    private TextInput Input => xWidget<TextInput>("InputeContentBg");

    /// <param name="cb">Called with the new name as "name".</param>
    public static void Show(int id, string cur_name, int type, UIEventCallback? cb) =>
        Open("GeniusPageChangeNameUI", "id", id, "cur_name", cur_name, "type", type, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (type, m_id, m_cb) = (e.ps.GetInt("type"), e.ps.GetInt("id"), e.ps.GetUIEventCallback("cb"));
        Object.SetTextKey("title", type == MarchPreset ? "word_title_preset" : "Maincity_278");
        Input.Text = string.Concat(e.ps.GetString("cur_name").Take(MaxLength));
        ShowCharactersLeft(Input.Text);
        Input.Focus();
        Input.SelectAll();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Input.Limit = MaxLength;
        Input.Handlers.Add(ShowCharactersLeft);
        Input.Submitted = _ => Save();
        OnTap("SaveBtn", Save);
    }

    private void ShowCharactersLeft(string text) =>
        SetText("left", Text("lord_information_3", MaxLength - text.Length));

    private void Save()
    {
        var name = Markup.Strip(Input.Text).Trim();
        if (name.Length == 0)
            ShowMessage("Friend_System_tips2");
        else if (type == TalentPage)
            Player.Need<LordGeniusController>().GeniusPageRename(m_id, name, OnSaved);
        else if (type == MarchPreset)
            Player.GetHeroController().ReqMarchReName(m_id, name, OnSaved);

        void OnSaved(JsonTree _)
        {
            CloseUI();
            m_cb?.Invoke(JsonTree.Create("name", name));
        }
    }
}
