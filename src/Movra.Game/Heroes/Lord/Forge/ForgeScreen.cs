namespace Movra.Game;

/// <summary>
/// Base class of the forge's screens. They show the current job, and badges for equipment that can be forged or
/// upgraded.
/// </summary>
public abstract class ForgeScreen : LordScreen
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
    }

    protected static bool HasRedPoint(params IEnumerable<string> redPointKeys) =>
        redPointKeys.Any(RedPoints.IsNeedHandle);

    protected static bool HasKindRedPoint(int kind) =>
        HasRedPoint($"B22.can_advance.ktq.{kind}", $"B22.can_forge.kt.{kind}");

    protected abstract void Draw();

    /// <summary>Returns the number of the selected tab in a tab group.</summary>
    protected int GetSelectedTab(string group) =>
        int.Parse(xWidget<UIToggleEx>(group).currentTab!.Name, CultureInfo.InvariantCulture);

    /// <summary>Shows pieces of equipment in the list "xlist".</summary>
    protected void ShowPieces(IEnumerable<LordEquipData> pieces) =>
        List("xlist").Fill(pieces, static (cell, piece) => cell.Need<XForgeListItem>().SetEquip(piece));

    /// <summary>Redraws the screen after a filter has changed, and scrolls back to the top.</summary>
    protected void OnFilterChanged()
    {
        Draw();
        ScrollToStart("xlist");
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, BagPath, BuildingsPath, "lord.equip_bag", "user_info.score");
        RedrawOnRedPoints(UpdateUI, "B22", "lord.equip", "lord.gem");
    }

    private void UpdateUI()
    {
        xWidget<XForgeTimeProgress>("ForgeTimeProgress").UpdateTimeProgress();
        Draw();
    }
}
