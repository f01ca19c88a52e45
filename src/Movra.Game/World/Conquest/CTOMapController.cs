namespace Movra.Game;

/// <summary>The islands around the city.</summary>
public static class CTOMapController
{
    /// <summary>An island in the city's scene, or null.</summary>
    public static SceneObject? GetMapIduObj(string idu) =>
        GlobalManager.main_actor?.GetZubCityController()?.cityRoot?.FindSubObject("map/" + idu);
}
