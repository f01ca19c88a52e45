using System.Text;

namespace Movra.Game;

/// <summary>
/// Shows a player's name, with additions such as alliance and level, in the label "name", and a country's flag in
/// "flag".
/// </summary>
[RequiresChild("name", typeof(Label))]
public sealed class XPlayerName : XSmartBehaviour
{
    private static readonly StringBuilder m_builder = new();

    private Sprite? m_flagSp;
    private Label? m_nameLbl;

    [NotInTemplate]
    public bool m_show_flag
    {
        get => m_flagSp is { Object.ActiveSelf: true };
        set => m_flagSp?.Object.SetActive(value);
    }

    public void ShowFlag(string flag_code)
    {
        m_show_flag = true;
        m_flagSp.SetSpriteName("flag_" + flag_code);
    }

    /// <summary>Shows a name that <see cref="CreatePlayerString"/> combines from the given parts.</summary>
    /// <param name="flag_code">Ignored: only <see cref="ShowFlag"/> shows a flag.</param>
    public void SetName(
        string player_name, string? nick_name = null, string? gs_name = null, int lv = 0, string? lv_bbc = null,
        string? flag_code = null, string? player_name_bbc = null, string? nick_name_bbc = null,
        string? gs_name_bbc = null, string? g_title = null, string? g_title_bbc = null, int k = 0, string? k_bbc = null)
    {
        if (m_nameLbl is { } label)
        {
            label.Text = CreatePlayerString(
                player_name, nick_name, gs_name, lv, lv_bbc, player_name_bbc, nick_name_bbc, gs_name_bbc, g_title,
                g_title_bbc, k, k_bbc);
        }
    }

    /// <summary>
    /// Shows the signed-in player's own name with the selected parts. The flag and the title are never shown.
    /// </summary>
    public void SetSelfName(bool nick_name = false, bool alliance_name = false, bool lv = false, bool flag_code = false,
        bool alliance_title = false,
        string? player_name_bbc = null, string? nick_name_bbc = null, string? alliance_name_bbc = null,
        string? alliance_title_bbc = null, string? lv_bbc = null)
    {
        if (GlobalManager.main_actor?.FindPropController() is { } properties)
            SetName(properties.GetString("lord.name"),
                nick_name ? properties.GetString("lord.nickName") : null,
                alliance_name ? properties.GetString("lord.gshortname") : null,
                lv ? properties.GetInt("lord.lv") : 0, lv_bbc, null, player_name_bbc, nick_name_bbc, alliance_name_bbc);
    }

    /// <summary>
    /// Combines a player's kingdom, alliance, title, name, nickname and level in one text. Missing parts are left out.
    /// </summary>
    /// <param name="level_bbc">The level's colour as a complete tag such as "[FFFFFF]". The other "_bbc" parameters
    /// work alike.</param>
    public static string CreatePlayerString(
        string player_name, string? nick_name, string? alliance_name, int level, string? level_bbc,
        string? player_name_bbc, string? nick_name_bbc, string? alliance_name_bbc, string? alliance_title,
        string? alliance_title_bbc, int kingdom, string? kingdom_bbc)
    {
        m_builder.Clear();
        if (kingdom != 0)
            Add("", kingdom_bbc, $"#{kingdom}", "");
        if (!string.IsNullOrEmpty(alliance_name))
            Add("[", alliance_name_bbc, Markup.Escape(alliance_name), "]");
        if (!string.IsNullOrEmpty(alliance_title))
            Add("[", alliance_title_bbc, alliance_title, "]");
        Add("", player_name_bbc, Markup.Escape(player_name), "");
        if (!string.IsNullOrEmpty(nick_name))
            Add("", nick_name_bbc, Markup.Escape(nick_name), "");
        if (level != 0)
            Add(" ", level_bbc, $"Lv.{level}", "");
        return StringPool.Get(m_builder);

        static void Add(string before, string? color, string text, string after) =>
            m_builder.Append($"{before}{color}{text}[-]{after}");
    }

    /// <summary>Returns the tag that starts a colour, or an empty text if there is no colour.</summary>
    public static string GetBBColor(string? bbc) => string.IsNullOrEmpty(bbc) ? "" : $"[{bbc}]";

    public void SetTextColor(string bbc) => SetTextColor(XColorTable.BBCodeToColor(bbc));

    public void SetTextColor(Color color)
    {
        if (m_nameLbl is { } label)
            label.Color = color;
    }

    public void CleanColor() => SetTextColor(Color.White);

    protected override void OnCreated()
    {
        (m_flagSp, m_nameLbl) = (Object.FindWidget<Sprite>("flag"), Object.FindWidget<Label>("name"));
        m_show_flag = false;
    }
}
