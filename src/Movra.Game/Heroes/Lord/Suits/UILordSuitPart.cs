namespace Movra.Game;

/// <summary>Shows the parts of one equipment set (suit) with their stars and prices, and the set's buffs.</summary>
public class UILordSuitPart : LordScreen
{
    private string suit_id = "", suit_name = "";

    private static SuitController Suits => Player.Need<SuitController>();
    private int Star => Store.GetInt($"pokedex.{suit_id}.star");

    public static void Show(string suit_id, string suit_name) =>
        Open("LordSuitPartUI", "suit_id", suit_id, "suit_name", suit_name);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (suit_id, suit_name) = (e.ps.GetString("suit_id"), e.ps.GetString("suit_name"));
        UpdateUI();
        ScrollToStart("parts");
        Reload(null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("UpgradeBtn", () => Suits.UpgradeSuitStar(suit_id, Reload));
        RedrawOn(UpdateUI, "pokedex", BagPath);
    }

    private static void Reload(JsonTree? reply) => Suits.GetSuitActivatyProgress(new XUIEventCallback(null, null));

    private static JsonTree GetPartEffects(string part, int star) =>
        ConfigManager.Row("lord_suit_part_advance", part).SubTree($"{star}");

    private static (string, string) FormatBuff(string buff, float value) =>
        (Text(ConfigManager.Row("kelda_buff_type", buff).GetString("name_key")), $"+{value * 100:0.##}%");

    private static IEnumerable<(string, string)> FormatBuffs(params IEnumerable<JsonTree> rows) =>
        EffectRows.Sum(rows) is var sum ? sum.GetKeys().Select(buff => FormatBuff(buff, sum.GetFloat(buff))) : [];

    private int GetPartStar(string part) => Store.GetInt($"pokedex.{suit_id}.part.{part}");

    private void UpdateUI()
    {
        var rows = SuitController.GetConfigCurrentSuitPartCfg(suit_id).SubTrees()
            .Select(static part => part.Row).ToList();
        var parts = rows.ConvertAll(static row => row.GetString("icon"));
        var title = SuitController.GetNameWithStar(suit_name, Star);
        var upgradedParts = parts.Count(part => SuitController.IsPartUpgraded(part, GetPartStar(part), Star));
        SetText("bar/title", title);
        SetText("SuitUpgradeTip", $"{title} ({upgradedParts}/{parts.Count})");
        SetSprite("SuitIcon", ConfigManager.Row("lord_suit", suit_id).GetString("icon"));
        xSubObject("suitStar").ShowStars(Star);
        xButton("UpgradeBtn").SetEnabled(parts.TrueForAll(part => GetPartStar(part) > Star));
        List("parts").Fill(rows, ShowPart);

        var bonuses = ConfigManager.Row("lord_suit_star", suit_id);
        (string Title, IEnumerable<(string, string)> Lines)[] blocks =
        [
            (Text("Equipment_Atlas_tips_3"),
                FormatBuffs(parts.Select(part => GetPartEffects(part, GetPartStar(part))))),
            (Text("suit_function_3"), FormatBuffs(bonuses.SubTree($"{Star}"))),
            (Text("suit_function_2"), FormatBuffs(bonuses.SubTree($"{Star + 1}"))),
        ];
        List("InfoPanel").FillBlocks(blocks.Where(static block => block.Lines.Any()));
    }

    private void ShowPart(SceneObject cell, JsonTree row)
    {
        var part = row.GetString("icon");
        var star = GetPartStar(part);
        var price = star > Star ? null : SuitController.GetPartPrice(part, star);
        cell.SetSprite("Icon", part);
        cell.SetTextKey("EquipName", row.GetString("part_name"));
        cell.ShowStars(star);

        // Shows what the part's current star adds to its buffs or, if the part has no star yet, what the first star
        // will add.
        var (currentBuffs, previousBuffs) =
            (EffectRows.Sum(GetPartEffects(part, Math.Max(1, star))),
                EffectRows.Sum(GetPartEffects(part, Math.Max(0, star - 1))));
        cell.SetText("layout",
            string.Join("  ", currentBuffs.GetKeys()
                .Select(buff => FormatBuff(buff, currentBuffs.GetFloat(buff) - previousBuffs.GetFloat(buff)))
                .Select(static line => $"{line.Item1} {line.Item2}")));
        cell.SetActive("ActivationTip", price is null);
        cell.SetActive("DownInfo", price is not null);
        if (price is null)
            return;
        cell.GetWidget<XList>("ItemList").Fill(price.GetKeys(), (box, id) =>
            box.Need<XZubViewBox>().SetSuitPart(id, price.GetInt(id), Items.GetItemCount(id)));
        var button = cell.GetWidget<Button>("ActivationBtn");
        button.SetEnabled(Suits.CanPay(price));
        button.SetListener(() => Suits.UpgradeSuitPartStar(part, Reload));
    }
}
