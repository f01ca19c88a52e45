namespace Movra.Game;

/// <summary>Why an alliance can't build on a cell; <see cref="Normal"/> if it can.</summary>
public enum BuildError
{
    Normal,
    NotEmpty,
    NeedTerritory,
    NeedConnection,
    HasOtherBuild,
    InOtherTerritory,
}
