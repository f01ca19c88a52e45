namespace Movra.Game;

/// <summary>Where one of a skill's visual effects goes.</summary>
public enum FX_TARGET_TYPE
{
    SELF = 1,
    TARGET,
    AREA_FRONT,
    AREA_CENTER,
    AREA_FAR,
    AREA_SELECTED_POINT,
    TARGET_POINT,
}
