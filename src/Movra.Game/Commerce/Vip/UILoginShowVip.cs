using static Movra.Game.ConfigManager;

namespace Movra.Game;

/// <summary>Shows the VIP points for today's login and for the next one.</summary>
public class UILoginShowVip : ShopScreen
{
    private const string ScreenName = "LoginShowVipUI";

    public UILoginShowVip() => m_clickThrough = true;

    public static void Show() => UIMgr.instance.ShowUI(ScreenName);

    public static void ShowInQueue() => UIShowQueueMgr.instance.ShowUI(ScreenName, null);

    public override void OnClickScreen() => CloseUI();

    protected override void Draw()
    {
        var (level, days) = (Store.GetInt("user_info.vip_lv"), Store.GetInt("user_info.vip_login"));
        var row = Row(VIPController.LevelTable, $"{level}");
        xSubObject("VipLight").CheckAddComponent<BuildingSpriteAnimation>().StartAnim("vip_light_", 1, 18, true, true,
            null, 0.125f);
        SetSprite("vip_lv", "vip_" + level);
        var score = row.GetInt("login_score") + Math.Max(0, days - 1) * row.GetInt("continue_score");
        SetText("VipScore", Text("VIP_Login_tips1", score));
        SetText("ContinuousLogin", Text("VIP_Login_tips2", days));
        SetText("NextLoginScore", Text("VIP_Login_tips3", Store.GetInt("user_info.vip_next_score")));
    }
}
