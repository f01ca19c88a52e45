namespace Movra.Game;

/// <summary>A figure in a physics level. Lava kills it, and its position tween is the way that it walks.</summary>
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

    /// <summary>The level is won when it touches gold.</summary>
    public bool touchWin { get; set; }

    /// <summary>The path of a sound; empty for none.</summary>
    public string dieAudio { get; set; } = "";

    private XModelPreviewer Model => Object.GetWidget<XModelPreviewer>("model");

    [Callable]
    public void Move()
    {
        if (m_state == State.DIE || !canMove || Object.GetComponent<PositionTween>() is not { } way)
            return;
        PlayRun();
        Model.ChangeEulerAngles(new Vector3(0, way.To.X > way.From.X ? -90 : 90, 0));
        way.SetFinished(Stand);
        way.PlayForward();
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
    public void OpenLight() => Light(true);

    [Callable]
    public void CloseLight() => Light(false);

    [Callable]
    public void Die()
    {
        if (!End(State.DIE, "Death"))
            return;
        if (dieAudio.Length > 0)
            UIMgr.instance.PlaySound(dieAudio, OtherManager.Voice_Sound);
        PhyGameController.Fire(CommonEventName.PhyModelDie, JsonTree.Create("go", Object));
    }

    [Callable]
    public void Win() => End(State.WIN, "Win");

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
        // A sun lights all of its layer, so a figure with a light of its own needs another one.
        Model.SetLayer = _isLit ? "RTT_1" : "RTT_0";
        Model.PreviewModel("preview_phygame", modelName, modelScale, "", true, () => Light(_isLit));
    }

    private void Light(bool on) => Model.previewNode?.FindDeep("light")?.SetActive(_isLit = on);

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

    private bool End(State state, string clip)
    {
        if (m_state == State.DIE)
            return false;
        StopMove();
        Play(state, clip);
        Object.Need<Body2D>().Enabled = false;
        return true;
    }
}
