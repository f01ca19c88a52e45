/*
 * Opens only if the Blacksmith check passes, then sends each tap to the Show method of another
 * screen. The badges are set again on each Draw, which the base class calls on showing and when
 * the data or red points that it watches change.
 */
namespace Movra.Game;

/// <summary>The menu of the forge building, which leads to equipment and gems.</summary>
public class UIForgeBuildingEntry : ForgeScreen
{
    public static void Show()
    {
        if (CheckUnlocked(EnumBuildName.Blacksmith))
            Open("ForgeBuildingEntryUI");
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("AllEquip", UIForgeAllEquip.Show);
        OnTap("SpecialEquip", static () => UIForgeAllSpecialEquip.Show(0));
        OnTap("Collection", static () => UILordEquipBag.Show(ELordEquipType.WEAPON, "forge"));
        OnTap("GEM", static () => UIGemEquipList.Show("SetBtn"));
    }

    protected override void Draw()
    {
        xSubObject("AllEquip").SetGuidePoint(HasRedPoint("B22.can_advance", "B22.can_forge"));
        // Lit as soon as one listed kind has a forge or upgrade badge.
        xSubObject("SpecialEquip").SetGuidePoint(Equipment.ShowInB22SpecialKinds.Any(HasKindRedPoint));
        xSubObject("Collection").SetGuidePoint(HasRedPoint("lord.equip.can_advance", "B22.mateial", "B22.can_advance"));
        xSubObject("GEM").SetGuidePoint(HasRedPoint("lord.gem"));
    }
}
