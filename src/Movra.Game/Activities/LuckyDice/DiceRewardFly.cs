namespace Movra.Game;

/// <summary>
/// A prize on the lucky dice screen. It flies from the ladder of prizes to the winnings, and from there to the player.
/// </summary>
public class DiceRewardFly : Component
{
    /// <summary>The sideways and upward bend of the flight path to the winnings, in world units.</summary>
    public Vector2 flyOutOffset { get; set; } = new(0.08f, 0.06f);

    public float flyOutTime { get; set; } = 0.6f;

    public float flyOutScale { get; set; } = 1.5f;

    public float flyOutScaleTime { get; set; } = 0.15f;

    public Vector2 recycleOffset { get; set; } = new(0.07f, 0.05f);

    public float recycleTime { get; set; } = 0.8f;

    public float recycleScale { get; set; } = 0.6f;

    public float recycleScaleTime { get; set; } = 0.3f;

    public float recycleScaleDelay { get; set; } = 0.5f;

    /// <summary>Returns the point around which the flight path bends.</summary>
    public static Vector3 GetTopPoint(Vector3 startPos, Vector2 offset, bool left) =>
        startPos + new Vector3(left ? -offset.X : offset.X, offset.Y, 0);

    public void SetItem(string id, int num) => Object.GetComponent<XZubViewBox>()?.SetItem(id, num, true, true);

    public void Show(string id, int num, Vector3 pos)
    {
        Tween.StopAll(Object);
        Object.SetActive(true);
        SetItem(id, num);
        (Transform.LocalScale, Transform.Position) = (Vector3.One, pos);
    }

    public void Hide()
    {
        Tween.StopAll(Object);
        Object.SetActive(false);
    }

    /// <param name="fx">The effect that is shown when the prize arrives.</param>
    public void RewardFlyOut(string id, int num, Vector3 startPos, Vector3 endPos, bool left, SceneObject fx)
    {
        Show(id, num, startPos);
        fx.SetActive(false);
        Fly(flyOutOffset, left, endPos, flyOutTime).Ease(Easing.InQuint).Then(() =>
        {
            Tween.Scale(Object, Vector3.One * flyOutScale, flyOutScaleTime).Repeat(2, pingPong: true);
            fx.SetActive(true);
        });
    }

    /// <summary>Lets the prize fly to the player, and then hides it.</summary>
    public void RecycleFly(bool left, SceneObject recyclePoint)
    {
        Tween.StopAll(Object);
        Fly(recycleOffset, left, recyclePoint.Transform.Position, recycleTime).Ease(Easing.InQuart).Then(Hide);
        Tween.Scale(Object, Vector3.One * recycleScale, recycleScaleTime).Ease(Easing.Linear).Delay(recycleScaleDelay);
    }

    private Tween Fly(Vector2 bend, bool left, Vector3 to, float seconds) =>
        Tween.Path(Object, [Transform.Position, GetTopPoint(Transform.Position, bend, left), to], seconds);
}
