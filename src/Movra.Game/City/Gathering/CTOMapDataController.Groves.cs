namespace Movra.Game;

public partial class CTOMapDataController
{
    /// <summary>The islands that have joined the city, by their ids: trees grow on them.</summary>
    public HashSet<string> JoinedIslands { get; } = [];

    public bool IsPartOfCity(string id) => JoinedIslands.Contains(id);
}
