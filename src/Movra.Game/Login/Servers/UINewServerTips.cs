namespace Movra.Game;

/// <summary>Recommends a new kingdom to a returning player.</summary>
public class UINewServerTips : XUI
{
    private string world = "";

    public UINewServerTips() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("NewServerTipsUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        world = e.ps.GetString("kid");
        var hasKingdom = world.Length > 0;
        var openingDate = TimeMgr.instance.GetServerDateString(e.ps.GetInt64("t"), "yyyy-MM-dd");
        xLabel("serverLab").Text = hasKingdom
            ? Localization.NameValue(Localization.Get("recommand_s"), $"K{world}")
            : Localization.Get("back_welcome");
        xLabel("timeLab").Text = hasKingdom ? Localization.NameValue(Localization.Get("date_new_s"), openingDate) : "";
        xLabel("title").SetTextKey(hasKingdom ? "title_new_kingdom" : "pack_title");
        xLabel("tip").SetTextKey(hasKingdom ? "tip_new_kingdom" : "back_tip");
        xSubObject("okBtn").SetActive(hasKingdom);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("okBtn").SetListener(() => UISelectServer.EnterKingdom(world));
        xButton("giftBtn").SetListener(() =>
        {
            UIStoredValueNew.Show("back", "boss_tips11");
            CloseUI();
        });
    }
}
