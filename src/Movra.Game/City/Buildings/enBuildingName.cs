namespace Movra.Game;

/// <summary>
/// Codes of the towers in the city's scene. They aren't the building types of <see cref="EnumBuildName"/>.
/// </summary>
public static class enBuildingName
{
    public const string Castle = "B1";
    public const string ArrowTower = "B2";
    public const string Turret = "B3";
}
