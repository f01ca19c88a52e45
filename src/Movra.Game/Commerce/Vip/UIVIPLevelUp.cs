namespace Movra.Game;

/// <summary>Tells the player that his VIP level has changed.</summary>
public class UIVIPLevelUp : ShopScreen
{
    private const string ScreenName = "VIPLevelUpUI";

    public UIVIPLevelUp() => m_clickThrough = true;

    public static void Show(int preVipLv, int curVipLv) =>
        UIMgr.instance.ShowUI(ScreenName, CreateArguments(preVipLv, curVipLv));

    public static void ShowInQueue(int preVipLv, int curVipLv) =>
        UIShowQueueMgr.instance.ShowUI(ScreenName, CreateArguments(preVipLv, curVipLv));

    public override void OnClickScreen() => CloseUI();

    protected override void Draw()
    {
        SetText("PreVIP", Args.GetInt("lastLevel"));
        SetText("CurrentVIP", Args.GetInt("curLevel"));
        SetText("CurrentVIPLevel", Args.GetInt("curLevel"));
    }

    private static JsonTree CreateArguments(int previousLevel, int currentLevel) =>
        JsonTree.Create("lastLevel", previousLevel, "curLevel", currentLevel);
}
