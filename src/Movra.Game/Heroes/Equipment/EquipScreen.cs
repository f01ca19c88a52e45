namespace Movra.Game;

/// <summary>Base of the dialogs about one slot of one hero.</summary>
public abstract class EquipScreen : HeroDialog
{
    protected string m_heroId => Args.GetString("hero_id");

    protected int m_pos => Args.GetInt("pos");

    /// <summary>What he wears there, with its item's row behind it.</summary>
    protected JsonTree? m_equip => HeroController.GetHeroEquip(m_heroId, m_pos);

    protected static void OpenFor(string screen, string hero_id, int slot) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("hero_id", hero_id, "pos", slot));

    protected static JsonTree? LevelRow(string id, int level) => ConfigManager.GetConfig("hero_eq", $"{id}.{level}");

    protected static string NameOf(JsonTree piece) => InColor(piece, piece.GetString("name"));

    /// <summary>Writes a piece's "name", and its quality into "power".</summary>
    protected static void ShowName(SceneObject panel, JsonTree piece)
    {
        panel.SetText("name", NameOf(piece));
        panel.SetText("power", InColor(piece, "euqip_quality_" + piece.GetInt("quality")));
    }

    protected static void ShowPiece(SceneObject panel, JsonTree piece)
    {
        var box = panel.GetWidget<XZubViewBox>("view_box");
        box.SetItem(piece);
        box.SetStar(HeroController.GetHeroEquipLv(piece));
    }

    protected void ShowWorn(JsonTree piece)
    {
        ShowName(xSubObject("CurEquip"), piece);
        xWidget<XEquipViewBox>("CurEquip/view_box").SetHeroAndSlot(Heroes.GetHeroByID(m_heroId), m_pos);
    }

    private static string InColor(JsonTree piece, string key) =>
        $"{XColorTable.ItemQualityToBBCode(ZubItemController.EquipQualityToItemQuality(piece.GetInt("quality")))}{Text(key)}[-]";
}
