namespace Movra.Game;

/// <summary>Base of the dialogs about a single equipment slot of a hero.</summary>
public abstract class EquipScreen : HeroDialog
{
    protected string m_heroId => Args.GetString("hero_id");

    protected int m_pos => Args.GetInt("pos");

    /// <summary>
    /// The piece that the hero wears in this slot, with the item's row as its prototype; null if the slot is empty.
    /// </summary>
    protected JsonTree? m_equip => HeroController.GetHeroEquip(m_heroId, m_pos);

    protected static void OpenFor(string screen, string hero_id, int slot) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("hero_id", hero_id, "pos", slot));

    protected static JsonTree? LevelRow(string id, int level) => ConfigManager.GetConfig("hero_eq", $"{id}.{level}");

    protected static string NameOf(JsonTree piece) => TextInQualityColor(piece, piece.GetString("name"));

    /// <summary>Shows a piece's name in the label "name", and its quality in the label "power".</summary>
    protected static void ShowName(SceneObject panel, JsonTree piece)
    {
        panel.SetText("name", NameOf(piece));
        panel.SetText("power", TextInQualityColor(piece, "euqip_quality_" + piece.GetInt("quality")));
    }

    protected static void ShowPiece(SceneObject panel, JsonTree piece)
    {
        var box = panel.GetWidget<XZubViewBox>("view_box");
        box.SetItem(piece);
        box.SetStar(HeroController.GetHeroEquipLv(piece));
    }

    protected void ShowWornPiece(JsonTree piece)
    {
        ShowName(xSubObject("CurEquip"), piece);
        xWidget<XEquipViewBox>("CurEquip/view_box").SetHeroAndSlot(Heroes.GetHeroByID(m_heroId), m_pos);
    }

    private static string TextInQualityColor(JsonTree piece, string key) =>
        $"{XColorTable.ItemQualityToBBCode(ZubItemController.EquipQualityToItemQuality(piece.GetInt("quality")))}{Text(key)}[-]";
}
