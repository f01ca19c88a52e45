using static Movra.Game.ConfigManager;

namespace Movra.Game;

/// <summary>Shows the player's VIP level, and the privileges of all levels in pages.</summary>
public class UIVIP : ShopScreen
{
    private int m_currentPage;

    private static int Level => Store.GetInt("user_info.vip_lv");

    public static void Show() => UIMgr.instance.ShowUI("VIPUI");

    public static int GetCurPageNum(int vipLevel) =>
        vipLevel switch { < 4 => 1, < 7 => 2, < 9 => 3, < 11 => 4, _ => vipLevel - 6 };

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("WelfareActivityUI", "RefreshView");
    }

    /// <summary>Shows the player's VIP level and points in the widgets of the template "vipstanding".</summary>
    internal static void ShowStanding(SceneObject parent)
    {
        var next = ConfigManager.GetConfig(VIPController.LevelTable, Level + 1);
        var requiredScore = (next ?? Row(VIPController.LevelTable, $"{Level}")).GetInt("need_score");
        var score = next is null ? requiredScore : Store.GetInt("user_info.vip_score");
        parent.SetText("VIP/value", Level);
        parent.GetWidget<ProgressBar>("VipExpProcess").Value = next is null ? 1 : (float)score / requiredScore;
        parent.SetText("VipExpProcess/value", NumberFormat.Fraction(score, requiredScore));
        parent.SetText("nextScore", next is null
            ? "" : $"{Text("VIPPoint_Need", Level + 1)}[09AC01]{requiredScore - score:N0}[-]");
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => ShowStanding(Object), "user_info.vip_score", "user_info.vip_lv", "user_info.vip_time");
        OnTap("GetScore", UIStoredValue.Show);
        OnTap("PreVIP", () => ShowPage(m_currentPage - 1));
        OnTap("NextVIP", () => ShowPage(m_currentPage + 1));
        OnTap("giftBtn", () =>
        {
            CloseUI();
            UIWelfareActivity.Show("VipGift", force: true);
        });
    }

    protected override void Draw()
    {
        ShowStanding(Object);
        ShowPage(GetCurPageNum(Level));
    }

    /// <summary>Returns the VIP levels, with their buffs added to the privileges.</summary>
    private static JsonTree MergeLevels()
    {
        var levels = Table(VIPController.LevelTable).Clone();
        foreach (var (level, buffs) in Table("payment_vip_buff").SubTrees()
            .Where(level => levels.ContainsKey(level.Key)))
            foreach (var (_, buff) in buffs.SubTrees())
                foreach (var name in buff.GetSubJsonTree("effect")?.GetKeys() ?? [])
                {
                    var path = $"{level}.vip_effect.{buff.GetInt("target_f")}_{name}";
                    levels.SetFloat(path, Math.Max(0, levels.GetFloat(path) + buff.GetFloat("effect." + name)));
                }
        return levels;
    }

    private static (string NameKey, string Info) Describe(string key, string text) => key switch
    {
        "atk_a" or "def_a" or "hp" => ("buff_name_9_" + key, text),
        "hero_preset" => ("buff_name_10_" + key, text),
        "arena_fight" or "arena_free" or "barrier_fight" or "time_on" or "power_time" =>
            ("vip_" + key, Text("company_power_time", text)),
        "produce_g" or "produce_h" or "produce_l" => ("vip_" + key, $"{text} {Text("word_minute")}"),
        "produce_crystal" => (key, $"{text} {Text("word_minute")}"),
        "call_a" or "search_a" => ("vip_" + key, ""),
        "array_increase" => ("vip_" + key, Text("Maincity_230", text)),
        "free_time" => ("vip_" + key, Text("company_free_time", text)),
        "add_elite_purchase_num" => ("vip_add_expedition_time", Text("company_power_time", text)),
        _ => ("buff_name_" + key, text),
    };

    private void ShowPage(int page)
    {
        var levels = MergeLevels();
        var pages = levels.SubTrees().Max(static level => level.Row.GetInt("group"));
        m_currentPage = Math.Clamp(page, 1, pages);
        xButton("PreVIP").SetEnabled(m_currentPage > 1);
        xButton("NextVIP").SetEnabled(m_currentPage < pages);
        List<string> group =
            [.. levels.SubTrees().Where(level => level.Row.GetInt("group") == m_currentPage)
                .Select(static level => level.Key)];
        SetText("VIPTitle1", "VIP" + string.Join('/', group));
        xWidget<XList>("Content1").Fill(VIPController.GetVIPEffects(group, levels), static (cell, privilege) =>
        {
            var key = privilege.GetKeys()[0];
            var (name, info) = Describe(key, privilege.GetString(key));
            cell.SetSprite("Icon", "vip_icon_" + key);
            cell.SetText("Name", Text(name));
            cell.SetText("Info", info);
        });
        xWidget<ScrollView>("Content1").ResetPosition();
    }
}
