namespace Movra.Game;

/// <summary>Explains the conquest on two pages. The battle is paused while the screen is open.</summary>
public class UICTOBattleTips : PlayerScreen
{
    private static readonly float[] s_readingSeconds = [1, 1.5f];

    private Action? m_resume;
    private Tween? m_readingTimer;
    private int m_page;

    public UICTOBattleTips() => (startsAtOnce, animationMode) = (true, ANIMATION_MODE.SCALE);

    private static SceneObject? Sand => CityMapMgr.Instance?.Object.FindDeep("ground/sand");

    public static void Show() => UIMgr.instance.ShowUI("CTOBattleTipsUI");

    public override void OnClose(XEvent e)
    {
        m_resume?.Invoke();
        m_resume = null;
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnOK", () =>
        {
            if (m_page == s_readingSeconds.Length)
                CloseUI();
            else
                ShowPage(m_page + 1);
        });
        OnTap("btnChangeBg", () =>
        {
            Sand?.SetActive(!Sand.ActiveSelf);
            ShowGround();
        });
    }

    protected override void Draw()
    {
        m_resume ??= CityMapMgr.Instance?.PauseBattle();
        ShowGround();
        ShowPage(1);
    }

    private void ShowGround() =>
        SetSprite("otherGround", Sand is { ActiveSelf: true } ? "conquest_grass" : "conquest_sand");

    private void ShowPage(int page)
    {
        m_page = page;
        SetActive("page1", page == 1);
        SetActive("page2", page == 2);
        SetText("btnOK", Text(page == s_readingSeconds.Length ? "word_ok" : "word_NextStep"));
        SetActive("btnOK", false);
        m_readingTimer?.Stop();
        m_readingTimer =
            Tween.Value(0, 1, s_readingSeconds[page - 1], static _ => { }, Object).Then(() => SetActive("btnOK", true));
    }
}
