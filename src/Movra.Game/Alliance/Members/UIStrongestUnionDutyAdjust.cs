namespace Movra.Game;

/// <summary>Shows the four ranks to choose from; the choice has no effect.</summary>
[RequiresChild("RToggle", typeof(UIToggleEx))]
[RequiresChild("ChangeDutyBtn", typeof(Button))]
public class UIStrongestUnionDutyAdjust : XUnionUI
{
    public static void Show() => Open("StrongestUnionDutyAdjustUI");
}
