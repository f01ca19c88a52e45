namespace Movra.Server;

/// <summary>Base class of the actions about companions and children.</summary>
internal abstract class FamilyAction : GameAction
{
    protected const int MaxCount = 9999;

    protected Family Family
    {
        get
        {
            var family = new Family(Player);
            family.CheckUnlocked();
            return family;
        }
    }

    /// <summary>Applies a change and replies with the family's new state.</summary>
    protected void ChangeAndReply(Action change)
    {
        change();
        Player.Recalculate();
        Reply.Merge(Family.Info);
    }
}
