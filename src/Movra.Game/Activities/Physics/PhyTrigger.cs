namespace Movra.Game;

/// <summary>
/// A trigger in a physics level. It fires once, at a tap or a contact, and runs the actions that its template lists.
/// </summary>
public class PhyTrigger : Component, IContactReceiver2D, IClickReceiver
{
    private const float MoveDistance = 400;

    public ObjectCall[] onTrigger { get; set; } = [];

    /// <summary>The triggers that must have fired before this trigger can fire.</summary>
    public PhyTrigger[] preTriggers { get; set; } = [];

    public SceneObject[] showSceneObjects { get; set; } = [];

    public SceneObject[] hideSceneObjects { get; set; } = [];

    /// <summary>The objects whose contact fires the trigger. If the list is empty, any contact fires it.</summary>
    public SceneObject[] colliderTargets { get; set; } = [];

    /// <summary>Whether the trigger can fire at all.</summary>
    public bool canPlay { get; set; } = true;

    /// <summary>Whether a contact can fire the trigger.</summary>
    public bool canTrigger { get; set; }

    public bool canClick { get; set; }

    public bool triggered { get; private set; }

    [Callable]
    public void WaitTrigger() => canTrigger = true;

    [Callable]
    public void StopTrigger() => canTrigger = canClick = false;

    [Callable]
    public void StartPlay() => canPlay = true;

    [Callable]
    public void StopPlay() => canPlay = false;

    [Callable]
    public void ShowSceneObject() => Array.ForEach(showSceneObjects, static shown => shown.SetActive(true));

    [Callable]
    public void HideSceneObject() => Array.ForEach(hideSceneObjects, static hidden => hidden.SetActive(false));

    /// <summary>Takes the object out of the physics simulation.</summary>
    [Callable]
    public void StopPhy()
    {
        Object.GetComponent<Body2D>()?.Enabled = false;
        Object.GetComponent<Collider2D>()?.Enabled = false;
    }

    /// <summary>Sets the destination of the object's position tween.</summary>
    [Callable]
    public void SetToPos(SceneObject point) =>
        Object.Need<PositionTween>().To = Object.Parent!.Transform.InverseTransformPoint(point.Transform.Position);

    [Callable]
    public void moveForward()
    {
        var slide = Object.Need<PositionTween>();
        (slide.From, slide.To) = (Transform.LocalPosition, Transform.LocalPosition + Vector3.UnitX * MoveDistance);
        slide.Restart();
    }

    [Callable]
    public void Win() => PhyGameController.Fire(CommonEventName.PhyWin);

    [Callable]
    public void Lose() => PhyGameController.Fire(CommonEventName.PhyLose);

    void IContactReceiver2D.OnContactStay(Collider2D other)
    {
        if (canTrigger && (colliderTargets.Length == 0 || colliderTargets.Contains(other.Object)))
            Fire();
    }

    void IClickReceiver.OnClick()
    {
        if (canClick)
            Fire();
    }

    private void Fire()
    {
        if (triggered || !canPlay || !Array.TrueForAll(preTriggers, static required => required.triggered))
            return;
        triggered = true;
        foreach (var action in onTrigger)
            action.Run();
    }
}
