namespace Movra.Game;

/// <summary>One gem slot of a piece of equipment: locked, free, or with a gem and its buffs.</summary>
public class XLordGemAttrView : XUIBehaviour
{
    /// <summary>Shows a slot, and returns whether it is unlocked.</summary>
    /// <param name="gem_id">A gem to show instead of the one in the slot.</param>
    public bool SetGemView(LordEquipData equip, int pos, string? gem_id)
    {
        var isUnlocked = EquipController.CheckEquipGemIsUnlock(equip, pos);
        var gem = !isUnlocked ? "" : string.IsNullOrEmpty(gem_id) ? equip.GetGemInSlot(pos) : gem_id;
        var item = ConfigManager.Row("item", gem);
        var neededQuality =
            EquipController.GetEquipQualityName(EquipController.GetEquipGemUnLockCondition(pos), true, false);
        Object.SetActive("gem_lock", !isUnlocked);
        Object.SetActive("gem_add", isUnlocked && gem.Length == 0);
        Object.SetText("LockTip", isUnlocked ? "" : Localization.Format("unlock_condition", neededQuality));
        Object.SetSpriteOrHide("gem_sp", item.GetString("iconName"));
        Object.SetSpriteOrHide("gem_bg", gem.Length == 0 ? "" : XItemBoxBase.GetQualityFrame(item.GetInt("quality")));
        Object.SetText("AttrLine", string.Join('\n', EffectRows.EnumerateBuffs(ConfigManager.Row("kelda_gem", gem))
            .Select(
                static effect =>
                    $"{LordViews.GetBuffName(effect.Buff)} +{PropertyFormatMgr.FormatPropValue(effect.Buff, effect.Value)}")));
        return isUnlocked;
    }
}
