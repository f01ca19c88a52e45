namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>The height of the terrain at a place; 0 where there is none.</summary>
    public static float GetHeight(float x, float z) => 0;
}
