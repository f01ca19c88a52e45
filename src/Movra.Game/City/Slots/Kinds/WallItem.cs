namespace Movra.Game;

/// <summary>The city wall. A bubble shows that the wall is damaged, and flames show that it is burning.</summary>
public sealed class WallItem : SceneItem
{
    private const string WallInfoPath = "wall_data.wall_info";

    protected override bool m_is_have_menu => true;

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnData(WallInfoPath);
    }

    protected override void UpdateMenuData() =>
        AddMenuItemBtn("Maincity_68", "btn_chengqiangfangyu", OpenDefence, UICityMenu.CityMenuData.TYPE_DEFENCE);

    protected override void ShowTips()
    {
        var fireSeconds = m_zubCityCtrl.WallFireSecondsLeft;
        ShowScenery("Fire", "models/city/blaze", fireSeconds > 0);
        if (fireSeconds > 0)
            TimerMgr.instance.SetDelayTimer(this, "WallFire", fireSeconds, () => m_zubCityCtrl.WallView(null));
        var isDamaged = fireSeconds > 0
            || m_propCtrl.GetInt(WallInfoPath + ".hp") < m_propCtrl.GetInt(WallInfoPath + ".max_hp");
        ShowTip("TipBg", isDamaged && !m_starUpTipActive ? "btn_chengqiangfangyu" : null, OpenDefence);
    }

    private void OpenDefence() => UICityDefenseWall.Show(SlotId);
}
