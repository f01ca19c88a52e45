/*
 * Presents one march from the watchtower's log, with estimates or question marks where its data
 * has gaps. Draw takes the march from the arguments, while UpdateData looks up the same march in a
 * changed log; both store it in m_march and call UpdateUI, which repaints every part from that
 * field. Type and Wave decide which parts and texts apply, with a Wave of 0 or more meaning
 * rebels. The screen closes itself when the march leaves the log or its countdown ends.
 */
namespace Movra.Game;

/// <summary>
/// Shows what the watchtower knows about one approaching march. Question marks stand for unknown values.
/// </summary>
public class UIWatchTowerFunction : TroopScreen
{
    /// <summary>
    /// From this level on, missing hero data is read as "no heroes" instead of "unknown".
    /// </summary>
    private const int FullViewLevel = 30;
    private const string Unknown = "?";

    /// <summary>
    /// Has the flat layout built by CreateMarchDetails and is replaced as a whole, never edited in
    /// place.
    /// </summary>
    private JsonTree m_march = JsonTree.Empty;

    private int type => m_march.GetInt("type");

    /// <summary>
    /// Whether the screen has a part about soldiers and heroes. Scouts and transports have none, and no watchtower
    /// reveals those of rebels.
    /// </summary>
    private bool ShowsArmy => type is not (1 or 5) && Wave < 0;

    /// <summary>The wave number if rebels attack; negative for the march of another player.</summary>
    private int Wave => m_march.GetInt("rebel", -1);

    private static bool SeesAll => Player.Need<WatchTowerController>().GetWatchTowerLevel() >= FullViewLevel;

    public static void Show(JsonTree offensive) =>
        UIMgr.instance.ShowUI("WatchTowerFunctionUI", JsonTree.Create("offensive", offensive));

    /// <summary>Converts a log entry to the data that this screen shows.</summary>
    /// <param name="build_effect">A description of the watchtower's current effect.</param>
    public static JsonTree CreateMarchDetails(JsonTree march, string build_effect)
    {
        // Works on a clone so that the keys added below don't end up in the log entry. Without an
        // "offensive" part it starts empty, and the screen shows unknowns.
        var offensive = march.GetSubJsonTree("offensive")?.Clone() ?? new JsonTree();
        (offensive["type"], offensive["start_time"]) = (march.GetInt("type"), march.GetInt("time"));
        offensive["marching_id"] = march.GetString("marching_id");
        offensive["build_effect"] = build_effect;
        return offensive;
    }

    /// <summary>Called when the log changes. Closes the screen if the march is no longer in the log.</summary>
    [Callable]
    public void UpdateData(object log)
    {
        // The id must come from the old data, before m_march is replaced. An argument that isn't a
        // JsonTree finds no march either and closes the screen.
        var id = m_march.GetString("marching_id");
        if ((log as JsonTree)?.GetSubJsonTreeList("log")
            .Find(entry => entry.GetString("marching_id") == id) is not { } march)
        {
            CloseUI();
            return;
        }
        // The effect description is a parameter, not something taken from the log entry, so it is
        // carried over from the current data.
        m_march = CreateMarchDetails(march, m_march.GetString("build_effect"));
        UpdateUI();
    }

    public void UpdateUI()
    {
        SetText("EffectLabel", m_march.GetString("build_effect"));
        SetActive("EffectLabel", ShowsArmy && m_march.GetString("build_effect").Length > 0);
        SetActive("army", ShowsArmy);
        SetText("WatchtowerTip", GetTargerName());
        SetText("WatchtowerTipVector", GetCoordinates("c_"));
        UpdateHeader();
        UpdateSender();
        UpdateSoldierInfo();
        UpdateHeroInfo();
    }

    /// <summary>Returns a text that describes the target of the march.</summary>
    public string GetTargerName()
    {
        // Types 3 to 6 have a fixed text each, and types outside 1 to 6 give an empty one. Only 1
        // and 2 name the kind of place being targeted.
        if (type is not (1 or 2))
            return type is >= 3 and <= 6 ? Text($"information_desc_{type}") : "";
        // The text is cut at its first bracket, full-width if there is one, otherwise ASCII:
        // "Castle (5)" becomes "Castle ". The coordinates have a label of their own.
        var text = Text($"watchtower_tips_{type}", Text(WorldController.GetMapTypeName(m_march.GetInt("tp"))), "");
        return text.Split(text.Contains('（') ? '（' : '(')[0];
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("TitleBg", () => ShowOnMap("c_"));
        xSubObject("LordPos").SetListener(() => ShowOnMap(""));
    }

    protected override void Draw()
    {
        m_march = Args.GetSubJsonTree("offensive", JsonTree.Empty);
        UpdateUI();
    }

    /// <summary>
    /// Returns the march's origin as text, or its destination if the prefix is "c_". The text is empty if the
    /// coordinates are unknown.
    /// </summary>
    private string GetCoordinates(string prefix) => m_march.GetInt(prefix + "k", -1) is >= 0 and var k
        ? Text("Maincity_147", k, m_march.GetInt(prefix + "x"), m_march.GetInt(prefix + "y"))
        : "";

    private void ShowOnMap(string prefix)
    {
        // A tap does nothing if the coordinates are unknown, that is, if "k" is missing or
        // negative; a "k" of 0 is valid.
        if (GetCoordinates(prefix).Length == 0)
            return;
        CloseUI();
        UIMgr.instance.OnEvent(UIWatchTowerWarning.Screen, nameof(UIWatchTowerWarning.Leave));
        var (k, x, y) =
            (m_march.GetInt(prefix + "k"), m_march.GetInt(prefix + "x"), m_march.GetInt(prefix + "y"));
        UIWorldMap.ShowAndMove(x, y, true, k, null, null, true);
    }

    private void UpdateHeader()
    {
        var (name, alliance, end) =
            (m_march.GetString("name"), m_march.GetString("g_name"), m_march.GetInt("end_time"));
        ZubCityController.GetassaultTypeIcon(type, out var icon, out _, out var kind);
        xWidget<Sprite>("TypeIcon").SetSpriteName(icon);
        SetText("TypeDesc", Text(kind));
        // Player and alliance names are escaped so that markup characters in them show as plain
        // text. Rebels get a fixed name and their wave number instead.
        SetText("EnemyName", Wave >= 0 ? Text("word_traitor") : name.Length > 0 ? Markup.Escape(name) : Unknown);
        SetText("EnemyUnionName", Wave >= 0 ? $"[09ac01]{Text("word_wave", Wave)}[-]"
            : alliance.Length > 0 ? Markup.Escape($"[{alliance}]") : "");
        SetActive("EnemyProgress", end >= 1);
        // Passes the remaining and the whole travel time: with start 1000, end 1600 and now 1450,
        // that is 150 of 600 seconds. Without an end time there is neither bar nor timer.
        if (end >= 1)
            Object.StartTimer(end - Now, end - m_march.GetInt("start_time"), CloseUI);
    }

    private void UpdateSender()
    {
        var lordState = m_march.GetInt("have_lord");
        var portrait = m_march.GetString("head");
        var isLord = Wave < 0 && portrait.Length > 0;
        SetText("LordState", lordState < 1 || Wave >= 0
            ? "" : Text(lordState == 2 ? "Watchtower_41" : "Watchtower_40"));
        SetText("LordPos", GetCoordinates(""));
        // A known lord gets their portrait, rebels get their own icon, and anyone else a grey
        // placeholder. The player id is passed only for a lord whose "p_head" is 1.
        PlayerInfo.ShowPortrait(
            xWidget<Picture>("HeadIcon"),
            isLord ? Lord.GetHeadSpriteName(portrait) : Wave >= 0 ? "icon_panjun" : "image_80_hui",
            isLord && m_march.GetInt("p_head") == 1 ? m_march.GetString("uidk") : null);
    }

    private void UpdateSoldierInfo()
    {
        // The exact number wins over the estimate, which is marked with "~"; if both are below 1,
        // a question mark is shown.
        var (exact, estimate) = (m_march.GetInt("soldier_num"), m_march.GetInt("soldier_num_e"));
        SetText("ArmyLimit", Text(
            "Watchtower_43", exact >= 1 ? NumberFormat.Grouped(exact) : estimate >= 1 ? $"~{estimate:N0}" : Unknown));
        var kinds = m_march.GetStringList("soldier_type");
        // Falls back in steps: exact counts per type, then estimates marked with "~", and if
        // neither exists, the bare types with question marks. Those types come without the "S"
        // that the troop table's ids carry, so it is added below.
        var (counts, prefix) = m_march.GetSubJsonTree("soldier") is { } seen ? (seen, "")
            : (m_march.GetSubJsonTree("soldier_info_e"), "~");
        SetText("SoldierTitle", Text("Watchtower_39") + (kinds.Count > 0 ? "" : " ?"));
        SetActive("ArmyDes", kinds.Count == 0);
        var rows = counts?.Keys.Select(id => (id, prefix + NumberFormat.Grouped(counts.GetInt(id))))
            ?? kinds.Select(static kind => ("S" + kind, Unknown));
        xWidget<XList>("soldiers")
            .FillNameValues(rows.Select(static row => (TroopTable.Row(row.Item1).GetString("name"), row.Item2)));
    }

    private void UpdateHeroInfo()
    {
        var (heroes, lord, count) =
            (m_march.GetSubJsonTree("hero"), m_march.GetString("head"), m_march.GetInt("hero_num"));
        // Missing heroes count as hidden only below the full view level; the count further down
        // treats 0 the same way.
        var isHidden = heroes is null && !SeesAll;
        SetText("HeroTitle", Text("Watchtower_44") + (isHidden ? " ?" : ""));
        SetActive("HeroDes", isHidden);
        SetText("HeroToPlayNum", Text("Watchtower_45", count == 0 && !SeesAll ? Unknown : count));
        // False sorts before true, so the lord comes first, and the stable sort leaves the other
        // heroes in their given order.
        xWidget<XList>("heroes").Fill((heroes ?? JsonTree.Empty).Keys.OrderBy(id => id != lord), (cell, id) =>
        {
            // Cloned because the march's level and star are written into it, which would otherwise
            // alter the configuration entry itself.
            var hero = ConfigManager.GetConfig("hero", id)?.Clone() ?? new JsonTree();
            (hero["id"], hero["lv"], hero["star"]) = (id, heroes!.GetInt(id + ".lv"), heroes.GetInt(id + ".star"));
            cell.NeedInChildren<XHeroHead>().SetHead(hero, true, id == lord, lord, false, false, true);
        });
    }
}
