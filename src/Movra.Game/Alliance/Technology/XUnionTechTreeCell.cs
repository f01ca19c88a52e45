namespace Movra.Game;

/// <summary>Draws one technology in the technology tree.</summary>
public class XUnionTechTreeCell : XUIBehaviour
{
    /// <summary>Whether the cell moves to the position that the table gives for the technology.</summary>
    public bool SetPos { get; set; } = true;

    protected static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    public virtual void SetInfo(string techid, JsonTree levels, int lv, int max_colunm)
    {
        var row = levels.GetSubJsonTree($"{lv}")!;
        var max = UnionTechUtil.GetMaxLevel(levels);
        var isLocked = lv < 1 && !UnionTechUtil.IsUnlock(row.GetSubJsonTree("need_tech"));
        var end = Union.IsUpgrading(techid) ? Union.groupTech.GetInt("up_tech_time") : 0;
        Draw(techid, row, max_colunm, isLocked ? "shut" : end > 0 ? "busy" : lv == max ? "done" : "open");
        SetBar((float)lv / max, $"{lv}/{max}");
        ShowCountdown(end, null);
    }

    protected void Draw(string techid, JsonTree row, int max_colunm, string state)
    {
        if (SetPos)
            Transform.LocalPosition =
                XLordTechItem.UpdataPos(Transform.LocalPosition, row.GetInt("pos.x"), row.GetInt("pos.y"), max_colunm);
        xWidget<Sprite>("node").SetSpriteName("node_" + state);
        xWidget<Sprite>("Icon").SetSpriteName(techid);
        xWidget<Sprite>("Icon").SetGrey(state == "shut");
        xLabel("name").SetTextKey(row.GetString("name_key"));
        xSubObject("mask").SetActive(state == "shut");
    }

    protected void SetBar(float value, string text) =>
        (xWidget<ProgressBar>("progressBar").Value, xLabel("progressValue").Text) = (value, text);

    protected void ShowCountdown(int endTime, Action<int>? tick)
    {
        var box = xSubObject("CountDown");
        box.SetActive(endTime > TimeMgr.instance.GetTimeStamp());
        if (box.ActiveSelf)
            xWidget<XCountdown>("time").RunUntil(endTime, () => box.SetActive(false), tick);
    }
}
