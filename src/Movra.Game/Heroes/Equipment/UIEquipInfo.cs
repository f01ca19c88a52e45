/*
 * Presents the piece in one hero's slot and leads on to taking it off, replacing it or enhancing
 * it. OnStart connects the buttons and Draw fills in the details; both work on the same m_heroId
 * and m_pos, which are handed on to the next screen.
 */
namespace Movra.Game;

/// <summary>Shows a piece of equipment that a hero wears.</summary>
public class UIEquipInfo : EquipScreen
{
    public static void Show(string hero_id, int slot) => OpenFor("EquipInfoUI", hero_id, slot);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("TakeOffBtn", () => Heroes.DelEquip(m_heroId, m_pos, _ => CloseUI()));
        OnTap("ChangeBtn", () => SwitchTo(UIEquipList.Show));
        OnTap("EnhantBtn", () => SwitchTo(UIEnhanceEquip.Show));
    }

    protected override void Draw()
    {
        // An empty slot ends here, as everything below reads the piece.
        if (m_equip is not { } piece)
        {
            Log.Error($"UIEquipInfo: {m_heroId} wears nothing in slot {m_pos}");
            CloseUI();
            return;
        }
        var id = piece.GetString("id");
        var properties = ZubItemController.GetEquipCp(piece);
        // Without a level 0 row the type is 0, which falls to the default colour 2 and to icon 1
        // below.
        var type = LevelRow(id, 0)?.GetInt("hero_type") ?? 0;
        ShowWornPiece(piece);
        SetText("occupation", $"[B19201]{NameValue("word_career", "")}[-]");
        SetText("occupationValue",
            $"{XColorTable.ItemQualityToBBCode(type switch { 1 => 6, 2 => 3, _ => 2 })}{Text("hero_type_" + type)}[-]");
        xWidget<Sprite>("occupationSp/icon").SetSpriteName(HeroController.GetHeroTypeIcon(type is 2 or 3 ? type : 1));
        ShowProperties("ncpList", properties);
        // Enhancing is offered only if a row for the next level exists and the piece has
        // attributes; null properties fail the pattern too.
        SetActive("EnhantBtn",
            LevelRow(id, HeroController.GetHeroEquipLv(piece) + 1) is not null && properties is { IsEmpty: false });
        xSubObject("EnhantBtn").SetGuidePoint(RedPoints.IsNeedHandle($"strength_hero.{m_heroId}.strength.{m_pos}"));
        SetText("strength/value", $"+{ZubItemController.GetEquipStrength(piece):N0}");
    }

    private void SwitchTo(Action<string, int> show)
    {
        show(m_heroId, m_pos);
        CloseUI();
    }
}
