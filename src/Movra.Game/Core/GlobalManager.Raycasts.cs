namespace Movra.Game;

public sealed partial class GlobalManager
{
    private const float RayStartHeight = 100;

    private static readonly int s_terrainMask = Layers.GetMask("Terrain");

    /// <summary>Receives the scene object that a raycast has hit.</summary>
    public delegate void OnClick3D(SceneObject hitObject);

    /// <summary>Returns the building under the pointer, or null if there is none or a widget covers it.</summary>
    public static SceneObject? RaycastBuilding(out RayHit hit, OnClick3D? callback = null) =>
        RaycastPointer("Building", out hit, callback);

    public static SceneObject? RaycastTerrain(out RayHit hit, OnClick3D? callback = null) =>
        RaycastPointer("Terrain", out hit, callback);

    public static SceneObject? RaycastXObject(out RayHit hit, OnClick3D? callback = null) =>
        RaycastPointer("XObject", out hit, callback);

    public static SceneObject? RaycastTerrain(Ray ray, out RayHit hit) =>
        PhysicsWorld.Current.Raycast(ray, out hit, layers: s_terrainMask) ? hit.Object : null;

    /// <summary>Returns the object of a layer under the current touch, or null if there is none.</summary>
    public static SceneObject? RaycastByScreenPos(string layer_name) =>
        Raycast(PointerEvents.Current.Pointer.Position, layer_name, out var hit) ? hit.Object : null;

    /// <summary>Returns a height just above the terrain at a position, or 0 where there is no terrain.</summary>
    public static float GetHeight(float x, float z) =>
        RaycastTerrain(new Ray(new Vector3(x, RayStartHeight, z), -Vector3.UnitY), out var hit) != null
            ? hit.Point.Y + 0.01f
            : 0;

    private static SceneObject? RaycastPointer(string layer, out RayHit hit, OnClick3D? callback)
    {
        hit = default;
        var pixel = InputState.Current.PointerPosition;
        if (PointerEvents.Current.Pick(pixel, out _) is { Layer: Layers.UI } || !Raycast(pixel, layer, out hit))
            return null;
        callback?.Invoke(hit.Object);
        return hit.Object;
    }

    private static bool Raycast(Vector2 pixel, string layer, out RayHit hit)
    {
        hit = default;
        return mainCamera is { } camera
            && PhysicsWorld.Current.Raycast(camera.ScreenPointToRay(pixel), out hit, layers: Layers.GetMask(layer));
    }
}
