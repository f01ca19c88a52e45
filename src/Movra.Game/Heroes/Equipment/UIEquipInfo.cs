namespace Movra.Game;

/// <summary>A piece of equipment that a hero wears.</summary>
public class UIEquipInfo : XUI
{
    public static void Show(string heroId, int slot) =>
        UIMgr.instance.ShowUI("EquipInfoUI", JsonTree.Create("hero_id", heroId, "pos", slot));
}
