namespace Movra.Game;

/// <summary>Lists a companion's skills.</summary>
public class UILoverSkill : LoverScreen
{
    private const string RedPointKey = "loveRedUpdate";

    public static void Show(string id) => Open("LoverSkillUI", "id", id);

    /// <summary>Returns the companion's hearts, which pay for training.</summary>
    public int GetD4() => Lovers.Lover(ShownId).GetInt("D4");

    public void SetD4Label(int value) => SetText("D4", NameValue("lover_25", value));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!HasPlayer)
            return;
        Lovers.NeedSkillRed(ShownId, xWidget<Toggle>("checkBox").Value);
        foreach (var screen in (string[])["LoverHomeUI", "LoverDetailsUI", "LoverUI"])
            UIMgr.instance.OnEvent(screen, "CheckRed");
        var guideController = Player.GetGuideController();
        guideController.SetHandleState(RedPointKey, !guideController.IsNeedHandle(RedPointKey));
    }

    public void InitInfo()
    {
        SetText("TALENT", NameValue("item_name_TALENT", Items.GetItemCount("TALENT")));
        SetD4Label(GetD4());
        var list = xWidget<XList>("list");
        var skills = LoverController.GetGirlSkillId(ShownId);
        list.Resize(skills.Count);
        for (var i = 0; i < skills.Count; i++)
            list[i].Object.Need<UILoverSkillItem>().SetInfo(ShownId, skills[i], this);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("TALENT").SetListener(static () => UITip.ShowZubItemTip("TALENT", false));
        xSubObject("D4").SetListener(static () => UITip.ShowZubItemTip("HEART", false));
        RedrawOn(InitInfo, "ladyInfo.SkillList", "ladyInfo.resetSkillLog", BagPath);
    }

    protected override void Draw()
    {
        xWidget<Toggle>("checkBox").Value = Lovers.IsSkillReminderOn(ShownId);
        InitInfo();
    }
}
