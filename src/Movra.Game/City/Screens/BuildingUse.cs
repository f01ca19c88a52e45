namespace Movra.Game;

/// <summary>What a building is for, beyond being raised: the window that raises it has a button for that.</summary>
/// <param name="Text">The key of the button's text.</param>
/// <param name="Open">Opens the screen for the building of a slot.</param>
internal sealed record BuildingUse(string Text, Action<string> Open)
{
    /// <summary>Null for a type without such a screen.</summary>
    public static BuildingUse? Of(string build_id) => build_id switch
    {
        "B7" or "B8" or "B9" or "B10" => new("use_barracks", UITrainingSoldier.Show),
        EnumBuildName.Door => new("use_wall", UICityDefenseWall.Show),
        EnumBuildName.Hospital => new("use_hospital", UIHospitalCureSoldier.Show),
        EnumBuildName.Watchtower => new("use_watchtower", static idu => UIWatchTowerWarning.Show(idu, Vector2.Zero, false)),
        ZubChurchController.Church => new("use_church", UIChurchRevivalSoldier.Show),
        EnumBuildName.Blacksmith => new("word_Forging", static _ => UIForgeBuildingEntry.Show()),
        _ => null,
    };
}
