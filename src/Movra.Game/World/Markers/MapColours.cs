namespace Movra.Game;

/// <summary>The colours by which names on the map tell whose something is.</summary>
internal static class MapColours
{
    public const string Own = "1FF2FF", Ally = "30A1DA", AlliedSite = "50FFF9", Other = "FF8A00", Foe = "BF0000",
        FoeSite = "FF0000";

    /// <summary>Whether somebody came to the ancient realm from another kingdom than the player.</summary>
    public static bool IsAncientFoe(int origin) => GlobalManager.IS_ANCIENT && origin > 0
        && GlobalManager.main_actor!.GetWorldController().GetSourceKidInAncient() is > 0 and var own && own != origin;
}
