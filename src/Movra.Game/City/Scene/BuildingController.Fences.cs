namespace Movra.Game;

// Remembers which fences are built while the city's scene isn't loaded, until the player signs out.
public partial class BuildingController
{
    private readonly Dictionary<string, enFenceState> fenceStates = [];

    public enum enFenceState
    {
        NotBuild = 0,
        Build = 1,
    }

    public enFenceState GetFenceState(string id, string index) => fenceStates.GetValueOrDefault(id + index);

    public void SetFenceState(string id, string index, enFenceState state) => fenceStates[id + index] = state;
}
