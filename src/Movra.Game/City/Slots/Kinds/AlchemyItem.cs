namespace Movra.Game;

/// <summary>The alchemist's house. Shows the progress of the essence that is being converted.</summary>
public sealed class AlchemyItem : SceneItem
{
    private const string RedPointKey = "alchemy";
    private const string AlchemyIcon = "MiniB29";

    /// <summary>Opens the alchemist's screen.</summary>
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (CheckUnlocked(EnumBuildName.TransormLab))
            UIAlchemy.Show();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints(RedPointKey);
    }

    protected override BuildingProgress? GetProgress()
    {
        if (m_zubCityCtrl.GetOnChangeAlchemyData() is not { } job)
            return null;
        if (ConfigManager.GetConfig("kelda_lair_de", job.GetString("id")) is { } row)
            return new BuildingProgress(AlchemyIcon, job.GetInt("end_time"), row.GetInt("change_time"));
        Log.Error("cfg == null, cfg:kelda_lair_de, id:" + job.GetString("id"));
        return null;
    }

    protected override void ShowTips()
    {
        var needsAttention = RedPoints.IsNeedHandle(RedPointKey);
        var isBusy = m_zubCityCtrl.GetOnChangeAlchemyData() != null;
        ShowTip("IdleTipBg", needsAttention || isBusy ? AlchemyIcon : null, OnClick)?.GetComponent<Button>()
            .SetButtonSpriteName(isBusy ? "bubble" : "bubble_done");
    }
}
