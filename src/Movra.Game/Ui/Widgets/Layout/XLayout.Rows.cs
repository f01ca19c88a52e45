namespace Movra.Game;

// Methods that add a whole row with its content.
public partial class XLayout
{
    private const string BoxStyle = "viewbox_hero";
    private const string MoneyStyle = "money_count";
    private const string ResourceStyle = "resouce_count";

    public XLayout AddHero(JsonTree hero, string title = "", JsonTree? battleSkill = null) =>
        AddBox(box => box.SetHero(hero, title, battleSkill));

    public XLayout AddItem(string itemID, bool showCount) => AddBox(box =>
    {
        box.showCount = showCount;
        box.SetItem(itemID);
    });

    public XLayout AddHeroIcon(string heroID) => AddBox(box => box.SetHeroIcon(heroID));

    public XLayout AddSkill(JsonTree skill) => AddBox(box => box.SetSkill(skill));

    public XLayout AddSkillIcon(string skillID) => AddBox(box => box.SetSkillIcon(skillID));

    public XLayout AddEmptyRow(int height) => AddEmptyLayout(0, height);

    public XLayout AddEmptyWidthRow(int width) => AddEmptyLayout(width, 0);

    /// <param name="name">The key under which the style names the bar's template.</param>
    public XLayout AddSeperateBar(string name, int width, int height)
    {
        var row = AddHorizontal();
        row.m_minSize = new Vector2(0, height);
        if (row.CreateFromStyle<Sprite>(name) is not { } bar)
            return this;
        bar.Width = width;
        row.__AddWidget(bar);
        return this;
    }

    public XLayout AddMaxSkillPoints(int count)
    {
        AddHorizontal().AddTextKey("s_max_skill_points");
        AddHorizontal().AddText($" + {count}");
        return this;
    }

    public XLayout AddWorldResourcePanel(string style, out Widget? panel)
    {
        AddHorizontal().AddWidget(style, out panel);
        return this;
    }

    public XLayout AddWorldBuildPanel(string style, out Widget? panel) => AddWorldResourcePanel(style, out panel);

    /// <param name="style">The key under which the style names the row's template.</param>
    public XLayout AddDiamond(int count, string style) => AddAmount(style, "Icon_diamond", count);

    public XLayout AddStamina(int count) => AddAmount(MoneyStyle, "Icon_stamina", count);

    public XLayout AddMoney(int count) => AddAmount(MoneyStyle, "Icon_coin", count);

    public XLayout AddTW(int count) => AddAmount(MoneyStyle, "tw", count);

    public XLayout AddHonor(int count) => AddAmount(MoneyStyle, "arena_honor", count);

    public XLayout AddWorldBossScore(int count) => AddAmount(MoneyStyle, "world_boss_score", count);

    public XLayout AddUnionBossScore(int count) => AddAmount(MoneyStyle, "union_score", count);

    public XLayout AddKingScore(int count) => AddAmount(MoneyStyle, "king_score", count);

    public XLayout AddEMedal(int count) => AddAmount(MoneyStyle, "icon_adventure_medal", count);

    public XLayout AddEnergy(int count) => AddAmount(MoneyStyle, "icon_energy", count);

    public XLayout AddExp(int count) => AddAmount(MoneyStyle, "EXP", count);

    public XLayout AddEndlessScore(int count) => AddAmount(MoneyStyle, "wujinjifen_1", count);

    public XLayout AddWater(int count) => AddAmount(ResourceStyle, "icon_water", count);

    public XLayout AddCrystal(int count) => AddAmount(ResourceStyle, "icon_crystal", count);

    public XLayout AddWood(int count) => AddAmount(ResourceStyle, "icon_wood", count);

    public XLayout AddUnionScore(int count) => AddAmount(ResourceStyle, "union_score", count);

    public XLayout AddRes(string res_type, int count) =>
        AddAmount(ResourceStyle, (res_type is "diamond" or "stamina" ? "Icon_" : "res_") + res_type,
            LocalizationMgr.FormatNumber(count));

    public XLayout AddTi(int count) => AddRes("ti", count);

    public XLayout AddAlu(int count) => AddRes("alu", count);

    public XLayout AddOil(int count) => AddRes("oil", count);

    public XLayout AddSteel(int count) => AddRes("steel", count);

    /// <summary>Shows a text and an icon in the first label and the first sprite of a widget.</summary>
    private static void ShowAmount(Widget? widget, string icon, string text)
    {
        if (widget == null)
            return;
        if (widget.Object.GetComponentInChildren<Label>() is { } label)
            label.Text = text;
        widget.Object.GetComponentInChildren<Sprite>().SetSpriteName(icon);
    }

    private XLayout AddAmount(string style, string icon, int count) =>
        AddAmount(style, icon, count.ToString(CultureInfo.InvariantCulture));

    private XLayout AddAmount(string style, string icon, string count)
    {
        var row = AddHorizontal();
        row.AddWidget(style, out var widget);
        ShowAmount(widget, icon, " X " + count);
        row.__Layout();
        return this;
    }

    private XLayout AddBox(Action<XViewBox> fill)
    {
        AddHorizontal().AddWidget(BoxStyle, out var widget);
        if (widget?.Object.GetComponentInChildren<XViewBox>() is { } box)
            fill(box);
        return this;
    }

    private XLayout AddEmptyLayout(int width, int height)
    {
        AddHorizontal().m_minSize = new Vector2(width, height);
        return this;
    }
}
