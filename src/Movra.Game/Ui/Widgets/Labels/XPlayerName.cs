using System.Text;

namespace Movra.Game;

/// <summary>A player's name with all that belongs to it, "name", and the flag of a country, "flag".</summary>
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

    /// <summary>Shows what <see cref="CreatePlayerString"/> makes of these.</summary>
    /// <param name="flag_code">Isn't read: only <see cref="ShowFlag"/> shows a flag.</param>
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
    /// The name of the player himself, with the parts that are switched on. It has neither flag nor title.
    /// </summary>
    public void SetSelfName(bool nick_name = false, bool gs_name = false, bool lv = false, bool flag_code = false,
        bool g_title = false,
        string? player_name_bbc = null, string? nick_name_bbc = null, string? gs_name_bbc = null,
        string? g_title_bbc = null, string? lv_bbc = null)
    {
        if (GlobalManager.main_actor?.FindPropController() is { } store)
            SetName(store.GetString("lord.name"),
                nick_name ? store.GetString("lord.nickName") : null,
                gs_name ? store.GetString("lord.gshortname") : null,
                lv ? store.GetInt("lord.lv") : 0, lv_bbc, null, player_name_bbc, nick_name_bbc, gs_name_bbc);
    }

    /// <summary>
    /// Kingdom, alliance, title, name, nickname and level of a player in one text; what is missing is left out.
    /// </summary>
    /// <param name="lv_bbc">This and the other colours are whole marks such as "[FFFFFF]".</param>
    public static string CreatePlayerString(
        string player_name, string? nick_name, string? gs_name, int lv, string? lv_bbc, string? player_name_bbc,
        string? nick_name_bbc, string? gs_name_bbc, string? g_title, string? g_title_bbc, int k, string? k_bbc)
    {
        m_builder.Clear();
        if (k != 0)
            Add("", k_bbc, $"#{k}", "");
        if (!string.IsNullOrEmpty(gs_name))
            Add("[", gs_name_bbc, Markup.Escape(gs_name), "]");
        if (!string.IsNullOrEmpty(g_title))
            Add("[", g_title_bbc, g_title, "]");
        Add("", player_name_bbc, Markup.Escape(player_name), "");
        if (!string.IsNullOrEmpty(nick_name))
            Add("", nick_name_bbc, Markup.Escape(nick_name), "");
        if (lv != 0)
            Add(" ", lv_bbc, $"Lv.{lv}", "");
        return StringPool.Of(m_builder);

        static void Add(string before, string? color, string text, string after) =>
            m_builder.Append($"{before}{color}{text}[-]{after}");
    }

    /// <summary>The mark that begins a colour; none for no colour.</summary>
    public static string GetBBColor(string? bbc) => string.IsNullOrEmpty(bbc) ? "" : $"[{bbc}]";

    public void SetTextColor(string bbc) => SetTextColor(XColorTable.BBCodeToColor(bbc));

    public void SetTextColor(Color col)
    {
        if (m_nameLbl is { } label)
            label.Color = col;
    }

    public void CleanColor() => SetTextColor(Color.White);

    protected override void OnCreated()
    {
        (m_flagSp, m_nameLbl) = (Object.FindWidget<Sprite>("flag"), Object.FindWidget<Label>("name"));
        m_show_flag = false;
    }
}
