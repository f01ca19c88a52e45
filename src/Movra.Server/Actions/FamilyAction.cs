namespace Movra.Server;

/// <summary>Base of the actions about companions and children.</summary>
internal abstract class FamilyAction : GameAction
{
    protected const int MaxAtOnce = 9999;

    protected Family Family
    {
        get
        {
            var family = new Family(Player);
            family.CheckOpen();
            return family;
        }
    }

    /// <summary>Makes a change and answers with the family as it is then.</summary>
    protected void Change(Action change)
    {
        change();
        Player.Recalculate();
        Reply.Merge(Family.Info);
    }
}
