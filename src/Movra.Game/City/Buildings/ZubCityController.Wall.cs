namespace Movra.Game;

public partial class ZubCityController
{
    /// <summary>The city's wall with its traps; null before it was first asked for.</summary>
    public JsonTree? Wall_data => Object.GetPropController()?.GetSubJsonTree("wall_data");

    /// <summary>The traps that are being made, or null.</summary>
    public JsonTree? GetTrapdata => Wall_data?.GetSubJsonTree("train_data");

    /// <summary>The sprite of a resource by its code; empty for what is no resource.</summary>
    public static string ResNameToResIcon(string code) => code is "W" or "S" or "I" or "R" or "G" or "D" ? code : "";
}
