namespace Movra.Game;

/// <summary>Why an alliance's building can't stand on a cell.</summary>
public enum BuildError
{
    Normal,
    NotEmpty,
    NeedTerritory,
    NeedConnection,
    HasOtherBuild,
    InOtherTerritory,
}
