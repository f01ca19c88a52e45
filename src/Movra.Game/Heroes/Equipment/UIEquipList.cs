namespace Movra.Game;

/// <summary>The equipment that a hero could wear in a slot.</summary>
public class UIEquipList : XUI
{
    public static void Show(string heroId, int slot) =>
        UIMgr.instance.ShowUI("EquipListUI", JsonTree.Create("hero_id", heroId, "pos", slot));
}
