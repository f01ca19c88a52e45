namespace Movra.Game;

/// <summary>A page of the forge: it shows the running job, and red points for what could be begun.</summary>
public abstract class ForgeScreen : LordScreen
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
    }

    protected static bool HasRedPoint(params IEnumerable<string> nodes) => nodes.Any(RedPoints.IsNeedHandle);

    protected static bool HasKindRedPoint(int kind) =>
        HasRedPoint($"B22.can_advance.ktq.{kind}", $"B22.can_forge.kt.{kind}");

    protected abstract void Draw();

    /// <summary>The number that the chosen tab of a group has as its name.</summary>
    protected int TabOf(string group) =>
        int.Parse(xWidget<UIToggleEx>(group).currentTab!.Name, CultureInfo.InvariantCulture);

    /// <summary>Shows pieces in the list "xlist".</summary>
    protected void ShowPieces(IEnumerable<LordEquipData> pieces) =>
        List("xlist").Fill(pieces, static (cell, piece) => cell.Need<XForgeListItem>().SetEquip(piece));

    /// <summary>Draws the list anew from its top.</summary>
    protected void OnChoice()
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
