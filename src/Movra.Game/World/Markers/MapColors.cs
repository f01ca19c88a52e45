namespace Movra.Game;

/// <summary>
/// The colours of names on the map. They show whether something belongs to the player, to an ally or to others.
/// </summary>
internal static class MapColors
{
    public const string Own = "1FF2FF", Ally = "30A1DA", AlliedSite = "50FFF9", Other = "FF8A00", Foe = "BF0000",
        FoeSite = "FF0000";

    /// <summary>Whether a lord or alliance in the ancient realm comes from another kingdom than the player.</summary>
    public static bool IsAncientFoe(int originKingdom) => GlobalManager.IS_ANCIENT && originKingdom > 0
        && GlobalManager.main_actor!.GetWorldController().GetSourceKidInAncient() is > 0 and var ownKingdom
        && ownKingdom != originKingdom;
}
