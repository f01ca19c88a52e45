namespace Movra.Game;

/// <summary>Moves about in the city scene.</summary>
public static class ZhuChengCityController
{
    /// <summary>Brings a building into view and then goes on.</summary>
    public static void MoveToBuildIdu(string build_idu, StdCallbackFunc? then, bool isFocus) => then?.Invoke();
}
