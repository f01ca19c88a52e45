namespace Movra.Game;

/// <summary>
/// One equipment slot of a hero. A click opens the details of the equipped piece or, for an empty slot, the list of
/// pieces that fit; the medal slot has its own screen. The child "point" is the badge for a piece that can be
/// strengthened. The child "add" marks an empty slot, and is grey if the player has nothing that fits.
/// </summary>
public sealed class XEquipViewBox : XZubViewBox
{
    private bool m_showsBadge;
    private JsonTree? m_hero;

    /// <summary>The kinds of equipment that fit the slot.</summary>
    public List<string>? m_equip_type { get; set; }

    public int m_slot { get; set; }

    [NotInTemplate]
    public bool isEmpty
    {
        get;
        private set
        {
            field = value;
            FindChild("empty")?.SetActive(value);
        }
    }

    private string HeroId => m_hero?.GetString("id") ?? "";

    public void SetHeroAndSlot(JsonTree? hero, int slot, bool red_point = false)
    {
        (m_hero, m_slot, m_showsBadge) = (hero, slot, red_point);
        UpdataOnEquip();
        UpdataListener();
        UpdateRedPoint();
    }

    public override void Clear()
    {
        base.Clear();
        isEmpty = true;
    }

    /// <summary>Shows the piece that the hero currently wears in this slot.</summary>
    public void UpdataOnEquip()
    {
        Clear();
        if (HeroController.GetHeroEquip(m_hero, m_slot, true) is not { } equip)
            return;
        if (ConfigManager.GetConfig("item", equip.GetString("id")) is { } item)
        {
            showTip = false;
            SetItem(item, true, true);
        }
        isEmpty = false;
        SetStar(HeroController.GetHeroEquipLv(equip));
    }

    public void UpdataListener() => SetListener(JsonTree.Empty, _ =>
    {
        if (m_slot == HeroController.MedalSlot)
        {
            UIHeroInstallEquip.ShowFor(HeroId);
            return;
        }
        if (!isEmpty)
        {
            // Searches for the piece again, because it may have been unequipped since the box was filled.
            if (HeroController.GetHeroEquip(HeroId, m_slot) is not null)
                UIEquipInfo.Show(HeroId, m_slot);
            return;
        }
        if (HeroId.Length == 0)
        {
            GlobalManager.LogException(new InvalidOperationException(
                $"error XEquipViewBox To Open UIEquipList m_hero is null {(m_hero is null ? "m_hero is null" : "")} pos:{m_slot}"));
        }
        UIEquipList.Show(HeroId, m_slot);
    });

    public void UpdateRedPoint()
    {
        if (!m_showsBadge || GlobalManager.main_actor?.FindGuideController() is not { } guide)
            return;
        var canStrengthen = guide.IsNeedHandle($"strength_hero.{HeroId}.strength.{m_slot}");
        FindChild("point")?.SetActive(canStrengthen);
        if (FindChild("add") is not { } add)
            return;
        add.SetActive(isEmpty && !canStrengthen);
        add.GetComponent<Widget>().SetGrey(!guide.IsNeedHandle($"hero.{HeroId}.equip.{m_slot}"));
    }
}
