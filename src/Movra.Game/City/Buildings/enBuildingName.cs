namespace Movra.Game;

/// <summary>The codes of the city scene's own towers; they are no building types.</summary>
public static class enBuildingName
{
    public const string Castle = "B1";
    public const string ArrowTower = "B2";
    public const string Turret = "B3";
}
