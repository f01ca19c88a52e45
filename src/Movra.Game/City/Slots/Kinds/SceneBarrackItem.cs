namespace Movra.Game;

/// <summary>
/// A barracks. It shows the running training, and a bubble when it is idle or when the training is complete.
/// </summary>
public sealed class SceneBarrackItem : SceneItem
{
    /// <summary>The state that the bubble above the barracks shows. With None, there is no bubble.</summary>
    public enum ItemState
    {
        Idle,
        End,
        None,
    }

    public ItemState m_state => m_data?.GetSubJsonTree("train")?.GetInt("time") <= Now ? ItemState.End
        : !IsBuilt || TrainingData != null || isPlayUpgradeAnim ? ItemState.None
        : ItemState.Idle;

    protected override bool m_is_have_menu => true;

    private JsonTree? TrainingData => m_data?.GetSubJsonTree("train") ?? m_data?.GetSubJsonTree("upgrade");

    public static string GetSoldierSpriteName(string barracksType) => barracksType switch
    {
        EnumBuildName.Camp_infantry => "image_bubing",
        EnumBuildName.Camp_archer => "image_gongbing",
        EnumBuildName.Camp_cavalry => "image_qibing",
        EnumBuildName.Camp_magic => "image_mofabing",
        _ => "",
    };

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetEventController().SetEventListener("solider_trainFinish", this, _ => Refresh());
    }

    protected override void UpdateMenuData()
    {
        // The level is 0 until the barracks has been built.
        if (m_build_lv > 0)
            AddMenuItemBtn("word_training", "btn_xunlian", () => UITrainingSoldier.Show(SlotId),
                UICityMenu.CityMenuData.TYPE_TRAIN_SOLDIER);
    }

    protected override BuildingProgress? GetProgress() =>
        TrainingData is { } job
            ? new BuildingProgress(GetSoldierSpriteName(m_build_id), job.GetInt("time"), job.GetInt("total_time"))
            : null;

    protected override void ShowTips()
    {
        var state = m_starUpTipActive ? ItemState.None : m_state;
        var icon = GetSoldierSpriteName(m_build_id);
        ShowScenery("TraningEffect", "models/city/drill", TrainingData?.GetInt("time") > Now && !isPlayUpgradeAnim);
        ShowTip("IdleTipBg", state == ItemState.Idle ? icon : null, () =>
        {
            if (!HandleClickWhenGuiding(false))
                UITrainingSoldier.Show(SlotId);
        });
        ShowTip("FinishTipBg", state == ItemState.End ? icon : null,
                () => m_zubCityCtrl.TrainSoldierBuildingEnd(0, SlotId, static reply =>
                {
                    if (reply.GetString("error") != "msg_code_412")
                        UIMgr.instance.ShowMessage("queue_complete_4");
                }))
            ?.GetComponent<Button>().SetButtonSpriteName("bubble_done");
    }
}
