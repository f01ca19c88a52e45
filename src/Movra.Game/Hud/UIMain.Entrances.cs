namespace Movra.Game;

// The entrances: buttons that open the features of the game.
public partial class UIMain
{
    private const int SmallBgSize = 76;

    /// <summary>Whether the entrances on the right are expanded.</summary>
    private bool m_openFunList = true;

    [Callable]
    public void UpdateFunctionButton()
    {
        UpdateTopButton();
        UpdateLeftButton();
        UpdateBottomButton();
        UpdateRightButton();
        UpdateRightTopButton();
        UpdateCrossInfo(null);
    }

    public void UpdateTopButton()
    {
        foreach (var button in FillEntrances("topList", UIdir.UP, 5))
        {
            button.ShowBg(true);
            UpdateButtonRedPoint(button.m_id, false, button);
        }
    }

    public void UpdateLeftButton()
    {
        foreach (var button in FillEntrances("leftList", UIdir.LEFT))
        {
            button.ShowBg(true);
            if (button.m_id == "BUILD_HIRE")
                ShowHiredBuilder(button);
            else if (button.m_id is "INCREASE" or "ACCOUNT_NUMBERS1")
                button.SetBgSize(SmallBgSize);
            if (button.m_id == "ACCOUNT_NUMBERS1")
                button.ShowRedPoint(!Player.GetAccountController().CheckAccountState());
        }
        UpdateMarchRedNum();
        UpdateINCREASERedNum(null);
    }

    public void UpdateBottomButton()
    {
        if (FindWidget<XMainUIButtom>("MainUIButtom") is { } bar)
            bar.UpdateBottomButton(m_uiState, 0);
    }

    public void UpdateRightButton()
    {
        var buttons = FillEntrances("rightList", UIdir.RIGHT, m_openFunList ? 5 : 2);
        SetActive("RightBox", buttons.Count > 0 && m_uiState != World);
        foreach (var button in buttons)
        {
            button.ShowBg(true);
            UpdateButtonRedPoint(button.m_id, true, button);
        }
    }

    public void UpdateRightTopButton()
    {
        var buttons = FillEntrances("topRightList", UIdir.RIGHT_TOP);
        SetActive("TopRightBox", buttons.Count > 0 && m_uiState != Level);
        foreach (var button in buttons)
            UpdateButtonRedPoint(button.m_id, true, button);
    }

    /// <summary>Assigns a feature to an entrance. An offer also shows its remaining time.</summary>
    public void SetFunctionButtonId(UIFunctionButton button, string id, UIdir direction)
    {
        button.SetButton(id, direction);
        if (GetOfferSeconds(id) is > 0 and var seconds)
            button.SetActiveTime(seconds, () => EndOffer(id));
    }

    private void SwitchFunctionList()
    {
        m_openFunList = !m_openFunList;
        if (FindChild("btnOpen") is { } foldButton)
            foldButton.Transform.LocalEulerAngles = new Vector3(0, 0, m_openFunList ? 0 : 180);
        UpdateRightButton();
        UpdateRightTopButton();
        UpdateTopButton();
    }

    /// <summary>
    /// Shows the unlocked features of an area of the main screen, but at most the given number. Returns their buttons.
    /// </summary>
    private List<UIFunctionButton> FillEntrances(string listName, UIdir direction, int maxCount = int.MaxValue)
    {
        var buttons = new List<UIFunctionButton>();
        if (FindWidget<XList>(listName) is not { } entrances)
            return buttons;
        var ids = Player.GetFeatureController().getCfgByType(m_uiState, direction, true);
        entrances.Resize(Math.Min(ids.Count, maxCount));
        foreach (var (index, entrance) in entrances.Index())
        {
            var button = entrance.Object.Need<UIFunctionButton>();
            SetFunctionButtonId(button, ids[index], direction);
            buttons.Add(button);
        }
        return buttons;
    }

    /// <summary>
    /// Shows the state of the second builder: whether he can be hired, what he is building, or how long he stays.
    /// </summary>
    private void ShowHiredBuilder(UIFunctionButton button)
    {
        var city = Player.GetZubCityController();
        var queue = city.GetBuildQueueData(2);
        var seconds = city.GetBuildQueueActiveTime(2);
        button.SetTimeBg("jianbianheidi");
        if (seconds < 1)
        {
            button.ShowRedPoint(Player.GetZubItemController().GetItemCount("BUILD_HIRE") > 0);
        }
        else if (city.BuildOnUpgrade(queue))
        {
            button.SetBgSize(SmallBgSize);
            button.SetIcon("Mini" + city.CurBuildingData(queue!.GetString("build_idu")).GetString("build_id"));
        }
        else
        {
            button.SetActiveTime(seconds, () =>
            {
                UpdateLeftButton();
                UpdateQueueList();
            });
            button.ShowIdleBuilder();
        }
    }
}
