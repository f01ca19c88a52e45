namespace Movra.Game;

/// <summary>Shows which ranks have each right.</summary>
public class UIUnionRights : XUnionUI
{
    private const int MaxColumns = 9;

    protected override bool IsForMembers => true;

    /// <summary>Returns how many ranks have the right, counted from the leader down.</summary>
    public static int GetStarCount(JsonTree right) =>
        Enumerable.Range(1, MaxColumns).TakeWhile(column => right.GetInt($"clan_salary_{column}") >= 1).Count();

    /// <summary>Fills the list of the template part "unionrights" with one row for each right.</summary>
    public static void FillRights(XList list)
    {
        var rights = (ConfigManager.GetConfig("kelda_clan_power") ?? JsonTree.Empty).Values.OfType<JsonTree>().ToList();
        list.Refill(rights, static (row, right) =>
        {
            row.GetWidget<Label>("RightsText").SetTextKey(right.GetString("power"));
            row.GetWidget<XList>("Stars").Resize(GetStarCount(right));
        });
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        FillRights(xWidget<XList>("Content"));
    }
}
