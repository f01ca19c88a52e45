namespace Movra.Game;

/// <summary>Celebrates the castle's new level, with the features and buildings that it opens.</summary>
public class UICastleLevelUp : PlayerScreen
{
    public const string Screen = "CastleLevelUpUI";

    private List<string> m_features = [];

    public UICastleLevelUp() => uiType = UI_TYPE.TOP;

    /// <summary>A battle is over before it comes.</summary>
    public static void Show(int level)
    {
        var args = JsonTree.Create("level", level);
        if (GlobalManager.instance.currentState is CtoCityState)
            UIShowQueueMgr.instance.ShowUI(Screen, args);
        else
            UIOpenRecordMgr.instance.AddWaitOpenUI(Screen, args);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.main_actor != null)
            UIFlowNewFunction.Show(m_features);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OK", CloseUI);
    }

    protected override void Draw()
    {
        var level = Args.GetInt("level");
        var features = Player.GetFeatureController();
        m_features = features.GetUnlockFunctionByCastleLv(level);
        Put("title", Text("castle_level_up", level));
        BuildingScreens.ShowModel(this, EnumBuildName.Castle, level);
        var opened = m_features.Select(features.GetFeatureCfg).Select(static row => (Icon: row!.GetString("icon"), Name: row.GetString("name")))
            .Concat(City.GetBuildingsOpenedBy(level).Select(static type => (Icon: "Mini" + type, Name: "build_name_" + type))).ToList();
        Reveal("Opened", opened.Count > 0);
        xWidget<XList>("OpenedList").Fill(opened, static (cell, entry) =>
        {
            cell.Paint("icon", entry.Icon);
            cell.Put("name", Text(entry.Name));
        });
        UIMgr.instance.PlaySound("sound/hurrah", "Voice_Sound2");
    }
}
