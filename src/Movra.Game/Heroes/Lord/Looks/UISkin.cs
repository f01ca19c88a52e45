/*
 * Lists the costumes offered to the lord's type, previews the selected one and has a single button
 * that buys it, puts it on or takes it off. UpdateList groups the buyable pieces by costume, fills
 * the list and passes the selected costume's pieces to UpdateUI. A costume counts as owned once
 * the lord has one of its pieces. Changes in the store trigger the same redraw.
 */
namespace Movra.Game;

/// <summary>The lord's wardrobe, where the player buys costumes and puts them on.</summary>
public class UISkin : LordScreen
{
    /// <summary>
    /// Is -1 until UpdateList first finds a costume to select; later redraws keep the choice.
    /// </summary>
    private int m_selectSuidId = -1;

    private static JsonTree Pieces => ConfigManager.Table("kelda_fashion_FB");

    /// <summary>The ids of the costumes of which the lord owns at least one piece.</summary>
    private static HashSet<int> OwnedSuits =>
        [.. Lord.lord.SubTree("dress").SubTrees().SelectMany(static group => group.Row.GetKeys())
            .Select(static id => Pieces.GetInt(id + ".suit_id"))];

    public static void Show() => Open("SkinUI");

    public static string GetLordType(JsonTree lord) =>
        ConfigManager.Row("kelda_fashion_FB", lord.GetString("fashion")).GetString("lord_id");

    /// <summary>
    /// Returns the pieces that a type of lord can buy, grouped by costume id. Leaves out pieces that require another
    /// costume which the lord doesn't own.
    /// </summary>
    public static ILookup<int, string> GetSkinSuits(string lordType) => Pieces.SubTrees()
        .Where(piece => piece.Row.GetBool("buy") && piece.Row.GetString("lord_id") == lordType)
        .Where(static piece =>
            piece.Row.GetInt("unlock") is var requiredSuit && (requiredSuit == 0 || OwnedSuits.Contains(requiredSuit)))
        .ToLookup(static piece => piece.Row.GetInt("suit_id"), static piece => piece.Key);

    /// <summary>
    /// Adds up the effects of the given pieces and those of the costume's own row. The effect table
    /// is keyed by the piece id without its first character, so "X12" is looked up as "12".
    /// </summary>
    public static JsonTree GetFashionEffect(int suitId, IEnumerable<string> ids) =>
        EffectRows.Sum(
            ids.Select(static id => ConfigManager.Row("kelda_fashion_effect_FB", id[1..])).Append(SuitRow(suitId)));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateList();
    }

    public void UpdateList()
    {
        var suits = GetSkinSuits(GetLordType(Lord.lord));
        if (m_selectSuidId == -1 && suits.Count > 0)
            m_selectSuidId = suits.First().Key;
        List("suits").Fill(suits, (cell, suit) =>
        {
            var isOwned = OwnedSuits.Contains(suit.Key);
            cell.SetText("skinName", Text(SuitRow(suit.Key).GetString("1.name"))
                + (isOwned ? $" [36A756]({Text("word_alreadyBuy")})[-]" : ""));
            cell.GetWidget<XList>("list").FillEffects(GetFashionEffect(suit.Key, suit), isOwned ? "[36A756]+" : "+");
            cell.SetActive("select", suit.Key == m_selectSuidId);
            cell.SetListener(() => ChangeSelectSuit(suit.Key));
        });
        // A lookup returns an empty sequence for a missing key, so UpdateUI gets an empty list
        // when no costume is offered.
        UpdateUI([.. suits[m_selectSuidId]]);
    }

    public void ChangeSelectSuit(int suitId)
    {
        m_selectSuidId = suitId;
        UpdateList();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("cost/add", UIStoredValue.Show);
        OnTap("tip", static () =>
        {
            // Sums the effects of owned costumes only, and of these only the pieces that
            // GetSkinSuits returns.
            var sum = new JsonTree();
            foreach (var suit in GetSkinSuits(GetLordType(Lord.lord))
                .Where(static suit => OwnedSuits.Contains(suit.Key)))
                sum.AddNumberic(GetFashionEffect(suit.Key, suit), true);
            UITip.ShowEffectTip(Text("word_fashionSummary"), sum);
        });
        // Buying and dressing pass null as their callback, so their results reach the screen
        // through these store keys.
        RedrawOn(UpdateList, "user_info.score", "lord.dress", "lord.dressOn");
    }

    private static JsonTree SuitRow(int suit) => ConfigManager.Row("kelda_fashion_suit_effect_FB", $"{suit}");

    private void UpdateUI(List<string> ids)
    {
        var isOwned = OwnedSuits.Contains(m_selectSuidId);
        // Also true for an empty list, but the button is then disabled below.
        var isWorn = ids.TrueForAll(Lord.lord.SubTree("dressOn").ContainsKey);
        // The last piece supplies the model, so an empty list has to be skipped before indexing.
        if (ids.Count > 0)
            xWidget<XModelPreviewer>("model").PreviewModel(
                Pieces.GetString(ids[^1] + ".res_path"), 1, new Vector3(0, 0, 0), true, -1.25f, "");
        SetActive("cost", !isOwned);
        // The price covers all listed pieces together: two at 100 and 150 cost 250.
        var price = ids.Sum(static id => Pieces.GetInt(id + ".price"));
        SetText("needLbl", WidgetEx.FormatOwnedAndNeeded(Lord.diamond, price));
        Object.SetTextKey("btn", !isOwned ? "word_buy" : isWorn ? "title_uninstall" : "word_replacement");
        xButton("btn").SetButtonSpriteName(isOwned ? "btn_lvse" : "btn_chengse");
        xButton("btn").SetEnabled(ids.Count > 0);
        // The handler captures this draw's ids and flags, so it has to be set again on each
        // redraw. Taking off a worn costume sends an empty list.
        OnTap("btn", () =>
        {
            if (isOwned)
                Lord.SetFashion(isWorn ? [] : ids, null);
            else
                Lord.BuyFashion(ids, null);
        });
    }
}
