namespace Movra.Game;

/// <summary>
/// The raiders' gate. A tap starts a countdown, shown by a dial, after which a wave of raiders appears.
/// </summary>
public sealed class SummonMonsterBuilding : XSmartBehaviour, IClickReceiver
{
    private const int WaveSize = 6;

    private double nextSummonTime;
    private int m_summoned;

    public enum enSummonState
    {
        Idle,
        CountDown,
        Summoning,
        WaitforDestroy,
    }

    public enSummonState state { get; private set; }

    public float summonInterval { get; set; } = 2;

    public float countdownSeconds { get; set; } = 5;

    public string[] monsterIDs { get; set; } = ["monster_1", "monster_2"];

    public SceneObject? spawnPos { get; set; }

    /// <summary>The dial that shows the countdown. Its children are hidden one by one.</summary>
    public SceneObject? countdown { get; set; }

    public void OnClick()
    {
        if (state != enSummonState.Idle)
            return;
        (state, nextSummonTime) = (enSummonState.CountDown, Time.Now + countdownSeconds);
        GlobalManager.instance.eventService.FireEvent("startSpawnMonster", JsonTree.Create("countdown", 60));
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (state == enSummonState.Idle || GlobalManager.instance.currentState is not CtoCityState city)
            return;
        switch (state)
        {
            case enSummonState.CountDown:
                ShowDial((float)(nextSummonTime - Time.Now) / countdownSeconds);
                if (Time.Now > nextSummonTime)
                    state = enSummonState.Summoning;
                break;
            case enSummonState.Summoning when Time.Now > nextSummonTime:
                Summon(city);
                break;
            case enSummonState.WaitforDestroy when city.monsterCount < 1:
                state = enSummonState.Idle;
                break;
        }
    }

    private void Summon(CtoCityState city)
    {
        city.CreateMonster(monsterIDs[GlobalManager.xRandom.GetRangedInt(0, monsterIDs.Length - 1)],
            (spawnPos ?? Object).GetPosition());
        nextSummonTime = Time.Now + summonInterval;
        // Count the raiders that have appeared, not those alive: a strong defence would otherwise make the wave
        // endless.
        if (++m_summoned >= WaveSize)
            (state, m_summoned) = (enSummonState.WaitforDestroy, 0);
    }

    private void ShowDial(float remainingFraction)
    {
        for (var i = 0; i < (countdown?.ChildCount ?? 0); i++)
            countdown!.Children[i].SetActive(i < remainingFraction * countdown.ChildCount);
    }
}
