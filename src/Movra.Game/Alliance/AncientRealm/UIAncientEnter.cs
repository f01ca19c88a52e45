/*
 * Draws the six starting areas from the kingdom-to-area map that World holds, and offers the move
 * while the event runs. UpdateUI fills in the period and the button, then leaves the areas to
 * UpdateKingdomName once a start time is known.
 */
namespace Movra.Game;

/// <summary>
/// Shows in which area of the ancient realm each kingdom starts, with a button that moves the castle there.
/// </summary>
[RequiresChild("ContainerLabel")]
public class UIAncientEnter : RealmScreen
{
    private const int AreaCount = 6;

    public static void ShowUI() => Open("AncientEnterUI");

    public override void UpdateUI()
    {
        var (start, end) = (World.GetAncientStartTime(), World.GetAncientEndTime());
        SetActive("btn_goto", start > 0 && Now >= start && Now <= end && !World.IsInAncientKingdom());
        SetText("label_time_des", start > 0 ? FormatDates(start, end) : "");
        ShowPeriod(start, end, "holycity_42");
        if (start > 0)
            UpdateKingdomName();
    }

    public void UpdateKingdomName()
    {
        var areasByKingdom = World.GetAncientKingdomKids() ?? JsonTree.Empty;
        for (var area = 1; area <= AreaCount; area++)
        {
            // The map is keyed by kingdom with the area as its value, so each area needs a reverse
            // search. No match gives null, which hides the castle and labels the area as wilds.
            var kingdom = areasByKingdom.GetKeys().Find(kid => areasByKingdom.GetInt(kid) == area);
            var colour = kingdom == $"{World.GetSourceKidInAncient()}" ? "6CD14F" : "FFFFFF";
            xSubObject($"area{area}").SetActive("castle", kingdom != null);
            SetText($"k{area}", kingdom is null ? Text("ancient_wilds") : $"[{colour}]#{kingdom}[-]");
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_goto", () =>
        {
            // Checked again on tap, because the castle may have moved since the button was drawn.
            if (!World.IsInAncientKingdom())
                ConfirmCastleMove(static () => World.MoveToAncient(World.GetAncientKingdomId()));
        });
    }
}
