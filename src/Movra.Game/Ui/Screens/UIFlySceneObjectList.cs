namespace Movra.Game;

/// <summary>Like <see cref="UIFlySceneObject"/>, but the widgets slow down before they arrive.</summary>
public sealed class UIFlySceneObjectList : UIFlySceneObject
{
    /// <inheritdoc cref="UIFlySceneObject.FlyToClone(IReadOnlyList{SceneObject}, Vector3, float, float, StdCallbackFunc?)"/>
    public static new void FlyToClone(
        IReadOnlyList<SceneObject> objects, Vector3 target, float time, float interval, StdCallbackFunc? cb) =>
        FlyToClone(objects, target, time, interval, cb, Easing.EaseOut);

    /// <inheritdoc
    /// cref="UIFlySceneObject.FlyTo(SceneObject, IReadOnlyList{SceneObject}, Vector3, float, float, float, bool,
    /// StdCallbackFunc?)"/>
    public static new void FlyTo(
        SceneObject timerObject, IReadOnlyList<SceneObject> objects, Vector3 target, float scaleFactor, float time,
        float interval, bool world_space, StdCallbackFunc? cb) =>
        FlyTo(timerObject, objects, target, scaleFactor, time, interval, world_space, cb, Easing.EaseOut);
}
