namespace Movra.Game;

/// <summary>
/// A figure in a physics level. It dies when it touches lava, and walks along the path of its position tween.
/// </summary>
public class XPhyGameModel : Component, IContactReceiver2D, IClickReceiver
{
    private bool _isLit;

    public enum State
    {
        Stand,
        WALK,
        DIE,
        ATK,
        WIN,
    }

    public State m_state { get; private set; }

    public string modelName { get; set; } = "";

    public float modelScale { get; set; } = 1;

    public bool CanClick { get; set; }

    public bool canMove { get; set; } = true;

    /// <summary>Whether the level is won when this figure touches gold.</summary>
    public bool touchWin { get; set; }

    /// <summary>The path of the sound that is played when the figure dies; empty for none.</summary>
    public string dieAudio { get; set; } = "";

    private XModelPreviewer Model => Object.GetWidget<XModelPreviewer>("model");

    [Callable]
    public void Move()
    {
        if (m_state == State.DIE || !canMove || Object.GetComponent<PositionTween>() is not { } tween)
            return;
        PlayRun();
        Model.ChangeEulerAngles(new Vector3(0, tween.To.X > tween.From.X ? -90 : 90, 0));
        tween.SetFinishedCallback(Stand);
        tween.PlayForward();
    }

    [Callable]
    public void PlayRun() => Play(State.WALK, "Run");

    [Callable]
    public void PlayAttack()
    {
        if (m_state != State.DIE)
            Play(State.ATK, "Attack1");
    }

    [Callable]
    public void StopMove()
    {
        canMove = false;
        Object.GetComponent<PositionTween>()?.Enabled = false;
        if (m_state != State.DIE)
            Stand();
    }

    [Callable]
    public void OpenLight() => SetLight(true);

    [Callable]
    public void CloseLight() => SetLight(false);

    [Callable]
    public void Die()
    {
        if (!TryEnd(State.DIE, "Death"))
            return;
        if (dieAudio.Length > 0)
            UIMgr.instance.PlaySound(dieAudio, OtherManager.Voice_Sound);
        PhyGameController.Fire(CommonEventName.PhyModelDie, JsonTree.Create("go", Object));
    }

    [Callable]
    public void Win() => TryEnd(State.WIN, "Win");

    void IContactReceiver2D.OnContactBegin(Collider2D other)
    {
        var touched = other.Object.GetComponent<PhyItem>()?.type;
        if (touched == PhyItemType.Lava)
            Die();
        else if (touched == PhyItemType.Gold && touchWin)
            PhyGameController.Fire(CommonEventName.PhyWin);
    }

    void IClickReceiver.OnClick()
    {
        if (CanClick)
            PlayAttack();
    }

    protected override void OnStarted()
    {
        _isLit = modelName.Contains("MM", StringComparison.Ordinal);
        // Puts a figure with its own light into a separate layer, because a light affects everything in its layer.
        Model.SetLayer = _isLit ? "RTT_1" : "RTT_0";
        Model.PreviewModel("preview_phygame", modelName, modelScale, "", true, () => SetLight(_isLit));
    }

    private void SetLight(bool on) => Model.previewNode?.FindDeep("light")?.SetActive(_isLit = on);

    private void Stand()
    {
        Model.ChangeEulerAngles(Vector3.Zero);
        Play(State.Stand, "Idle");
    }

    private void Play(State state, string clip)
    {
        (m_state, Model.NeedIdle) = (state, state is State.ATK or State.WIN);
        Model.PlayAnimation(clip);
    }

    private bool TryEnd(State state, string clip)
    {
        if (m_state == State.DIE)
            return false;
        StopMove();
        Play(state, clip);
        Object.Need<Body2D>().Enabled = false;
        return true;
    }
}
