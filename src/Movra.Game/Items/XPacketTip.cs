/*
 * Fills the panel from a bag entry and that entry's row in the item table. Show stores the entry,
 * draws the box and the name, lets ShowPiece or ShowItem fill the middle, and ends with the
 * sources and buttons. Both kinds share the same widgets, so each branch has to set the visibility
 * of "career" and "quality" itself, or the previous item's state would remain.
 */
namespace Movra.Game;

/// <summary>The panel of the bag that tells about the chosen item: what it does, where there is more, and what can be done with it.</summary>
public sealed class XPacketTip : XUIBehaviour
{
    private static readonly (string Icon, int Quality)[] s_careers = [("icon_liliang", 6), ("icon_zhili", 3), ("icon_minjie", 2)];

    private JsonTree m_item = JsonTree.Empty;

    /// <summary>Runs when the player wants to use the item.</summary>
    [NotInTemplate]
    public Action<JsonTree>? Used { get; set; }

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <param name="isEquip">The entry is a piece of hero equipment.</param>
    public void Show(JsonTree entry, bool isEquip)
    {
        var id = entry.GetString("id");
        // An id without a table row changes nothing, so the panel and m_item still belong to the
        // same earlier item.
        if (ConfigManager.GetConfig("item", id) is not { } row)
            return;
        m_item = entry;
        Object.SetActive(true);
        var box = xWidget<XZubViewBox>("vb")!;
        (box.showTip, box.showCount) = (false, true);
        box.SetItem(id, entry.GetInt(isEquip ? "num" : "count"));
        SetText("Name", Localization.Get(row.GetString("name")));
        if (isEquip)
            ShowPiece(entry, row);
        else
            ShowItem(row);
        ShowSources(id, row);
        ShowButtons(row);
        Object.GetComponentInChildren<ScrollView>()?.ResetPosition();
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnStart()
    {
        base.OnStart();
        // Reads Used and m_item at the click, so this one listener serves whichever entry was
        // shown last.
        xButton("tip_useBtn").SetListener(() => Used?.Invoke(m_item));
        xButton("tip_useBtn2").SetListener(static () => UIMgr.instance.ShowUI("DarknessActivityUI"));
        xButton("btn_decompose").SetListener(static () => UIMgr.instance.ShowUI("DecomposeShopUI"));
    }

    private void ShowItem(JsonTree row)
    {
        xSubObject("career")!.SetActive(false);
        xSubObject("quality")!.SetActive(false);
        SetText("source_title", Localization.Get("word_source"));
        var text = Localization.Get(row.GetString("describe"));
        var effect = row.GetSubJsonTree("effect").GetFirstPair();
        // Only the first effect is filled in: if its value is 500, "{0}" becomes 500. Without an
        // effect, the text stays as it is.
        SetText("source_content", effect is { } first ? text.Replace("{0}", row.GetString("effect." + first.Key), StringComparison.Ordinal) : text);
    }

    private void ShowPiece(JsonTree piece, JsonTree row)
    {
        var quality = row.GetInt("quality");
        xSubObject("quality")!.SetActive(true);
        SetText("quality", $"{QualityCode(row)}{Localization.Get($"euqip_quality_{quality}")}[-]");
        SetText("source_title", Localization.Get("word_attribute"));
        // A piece without properties gives an empty tree, which clears the text left by the item
        // before.
        var props = ZubItemController.GetEquipCp(piece) ?? JsonTree.Empty;
        SetText("source_content", string.Join('\n', props.GetKeys().Select(name =>
            $"{Localization.Get(name)}  +{PropertyFormatMgr.FormatPropValue(name, props.GetFloat(name))}")));
        // A missing row or hero type counts as 0, which hides the career and ends the method
        // early.
        var type = ConfigManager.GetConfig("hero_eq", piece.GetString("id"))?.GetInt("0.hero_type") ?? 0;
        xSubObject("career")!.SetActive(type != 0);
        if (type == 0)
            return;
        // Types count from 1: type 2 reads index 1, so "icon_zhili" with quality 3. A type above 3
        // gets the first icon with quality 0.
        var (icon, color) = type <= s_careers.Length ? s_careers[type - 1] : (s_careers[0].Icon, 0);
        SetText("occupation", Localization.Get("word_career"));
        SetText("occupationValue", $"{XColorTable.ItemQualityToBBCode(color)}{Localization.Get($"hero_type_{type}")}[-]");
        xWidget<Sprite>("occupationSp/icon").SetSpriteName(icon);
    }

    private void ShowSources(string id, JsonTree row)
    {
        var ways = Player.GetZubItemController()!.GetItemGetWayTip(id);
        xSubObject("access")!.SetActive(ways is not null);
        if (ways is null)
            return;
        // Both kinds of military equipment show one fixed text; other items list their ways,
        // separated by commas.
        SetText("access_content", row.GetInt("type") is (int)enItemType.EQUIPMENT_MILITARY or (int)enItemType.EQUIPMENT_MILITARY_PIECE
            ? Localization.Get("word_BARRIERALL")
            : string.Join(", ", ways.Values.Select(way => Localization.Get($"get_way_{way}"))));
    }

    private void ShowButtons(JsonTree row)
    {
        var type = (enItemType)row.GetInt("type");
        // For LURE_DRUG_STUFF only the caption changes; the click still goes to Used.
        Show("tip_useBtn", row.GetBool("useable"), type == enItemType.LURE_DRUG_STUFF ? "word_synthesis" : "word_use");
        Show("tip_useBtn2", type == enItemType.LURE_DRUG, "word_synthesis");
        // Needs a non-empty "resolve" entry, the new map and the unlocked feature, which is
        // checked only if the first two hold.
        Show("btn_decompose", row.GetSubJsonTree("resolve") is { IsEmpty: false } && GlobalManager.IS_NEW_MAP
            && Player.GetFeatureController()!.CheckFeatureIsUnlock("DECOMPOSE_SHOP"), "word_decompose");

        void Show(string name, bool shown, string text)
        {
            xSubObject(name)!.SetActive(shown);
            xButton(name).SetTextKey(text);
        }
    }

    /// <summary>
    /// The colour code opened here must be closed by the caller with "[-]". An
    /// EQUIPMENT_MILITARY_PIECE takes the item colours, not the equipment ones.
    /// </summary>
    private static string QualityCode(JsonTree row) => row.GetInt("type") == (int)enItemType.EQUIPMENT_MILITARY
        ? XColorTable.EquipQualityToBBColor(row.GetInt("quality")) : XColorTable.ItemQualityToBBCode(row.GetInt("quality"));

    private void SetText(string name, string text)
    {
        if (xLabel(name) is { } label)
            label.Text = text;
    }
}
