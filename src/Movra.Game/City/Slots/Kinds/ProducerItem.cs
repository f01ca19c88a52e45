namespace Movra.Game;

/// <summary>
/// A slot whose building produces resources. A tap collects them if there are any. Otherwise, or if the current task
/// asks for an upgrade of the building, the tap opens the menu.
/// </summary>
public abstract class ProducerItem : SceneItem
{
    private const float UpdateInterval = 5;

    private readonly Action m_collect;

    protected ProducerItem() => m_collect = Collect;

    protected override bool m_is_have_menu => true;

    /// <summary>How many seconds the building has to produce before the bubble for collecting appears.</summary>
    protected abstract int MinSecondsToCollect { get; }

    /// <summary>Whether the current task asks the player to upgrade this building.</summary>
    private bool IsTaskTarget =>
        TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == m_build_id;

    /// <summary>Returns the code of the resource that the building produces, or null if it produces none.</summary>
    public abstract string? GetResourceCode();

    public override void SetBuild(JsonTree? data)
    {
        var previousType = m_build_id;
        base.SetBuild(data);
        if (previousType == m_build_id || isPlayUpgradeAnim)
            return;
        m_lastGetResTime = data?.GetInt("start_time", Now) ?? Now;
        SetCollectRes();
    }

    /// <summary>Shows or hides the bubble for collecting resources.</summary>
    public override void SetCollectRes()
    {
        var isReady = Now - m_lastGetResTime > MinSecondsToCollect && !isPlayUpgradeAnim && !m_starUpTipActive;
        ShowTip(CollectTip, isReady ? GetResourceCode() : null, m_collect)?.GetComponent<Button>()
            .SetButtonSpriteName(GetResIsMax() ? "bubble_full" : "bubble");
    }

    /// <summary>Collects resources, or opens the building's menu.</summary>
    public override void ShowMenuBtn()
    {
        if (FindTip(CollectTip) is { ActiveSelf: true })
        {
            Click(m_build_id, GetResourceCode()!);
            if (!IsTaskTarget)
                return;
        }
        base.ShowMenuBtn();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = UpdateInterval;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (IsBuilt && GlobalManager.main_actor != null)
            SetCollectRes();
    }

    private void Collect()
    {
        Click(m_build_id, GetResourceCode()!);
        if (IsTaskTarget)
            ZubCityController.ShowBuildUpgradePanel(SlotId);
    }
}
