namespace Movra.Game;

// Opens the screens of the menu "More".
public partial class UIOtherButton
{
    /// <summary>The lowest Android API level that supports the augmented-reality view.</summary>
    private const int MinApiLevel = 24;

    private const string CameraPermission = "android.permission.CAMERA";
    private const string StoragePermission = "android.permission.WRITE_EXTERNAL_STORAGE";

    private static readonly Dictionary<string, Action> s_windows = new()
    {
        ["ACCOUNT_NUMBERS"] = UILink.ShowUI,
        ["AR_photo"] = CheckPermission,
        ["BATTLE"] = UIBattleSet.Show,
        ["BLACKLIST"] = UIBlackList.Show,
        ["CROSS_ARENA"] = static () => UIArenaNew.Show(1),
        ["FRIEND"] = static () => UIFriendList.Show(null),
        ["GIFT_CODE"] = UIGiftCode.Show,
        ["HALLOWS"] = UIHallowRank.Show,
        ["INDIAN_ARROWHEADS"] = UIDigTreasure.Show,
        ["INVITE"] = UIInviteMain.Show,
        ["NOTICE"] = UINotifycationSetting.Show,
        ["problemFeedback"] = AIHelpMgr.ShowConversation,
        ["QUESTION"] = UIPrizeSurvery.Show,
        ["RANKING"] = UIRankMain.Show,
        ["SOUND"] = UIVoiceSet.Show,
        ["SURVEY"] = UISelectServer.Show,
        ["SVCH"] = UISelectServer.Show,
        ["TEST"] = UINetworkCheck.Show,
    };

    /// <summary>Opens the screen of a feature, or explains why the feature is locked.</summary>
    public static void OpenWindow(string funId)
    {
        if (!Features.CheckFeatureIsUnlock(funId))
        {
            UIMgr.instance.ShowMessage(Features.GetUnlockTip(funId));
            return;
        }
        if (s_windows.TryGetValue(funId, out var open))
        {
            open();
            return;
        }
        switch (funId)
        {
            // Opens the same screen as the main screen's entrance, but without checking that entrance's unlock
            // conditions.
            case "ACTIVITY_CALENDAR" or "DIAMOND" or "DIAMOND2" or "PACK" or "PAYMENT_WELFARE" or "PAYMENT_WELFARE2":
                UIFunctionButton.Open(funId.TrimEnd('2'));
                break;
            case "FACEBOOK":
                OpenPage(ResourceManager.serverConfig.GetString("social_page"));
                break;
            case "GAME_STR":
                OpenPage(Player.GetPropController().GetString("h5_tutorial"));
                break;
            case "USER_AGR":
                OpenPage(Player.GetPropController().GetString("terms_url"));
                break;
            case "LANGUAGE":
                UISelectLanguage.ShowGameLanguage(static choice =>
                    GlobalManager.instance.StartRoutine(
                        LocalizationMgr.instance.SwitchLanguage(choice.GetString("lang"))));
                break;
        }

        void OpenPage(string url)
        {
            Log.Info($"{funId} url = {url}");
            if (url != "")
                DeviceInfo.Current.OpenUrl(url);
        }
    }

    /// <summary>
    /// Opens the augmented-reality view, unless the phone is too old or the player refuses. A desktop has no camera and
    /// shows the castle alone.
    /// </summary>
    public static void CheckPermission()
    {
        var services = DeviceInfo.Current.Services;
        if (ARState.systemLevel is > 0 and < MinApiLevel)
        {
            UIMgr.instance.ShowMessage("no_support_AR");
            Player.GetOtherController().ReqStatAR(1, 3);
        }
        else if (services.HasPermission(CameraPermission) && services.HasPermission(StoragePermission))
        {
            GlobalManager.instance.GotoState("AR");
        }
        else
        {
            UIARTip.ShowUI(UIARTip.States.RequestCamera, static agreed =>
            {
                if (agreed)
                    GlobalManager.instance.StartRoutine(GotoAR());
            });
        }
    }

    /// <summary>
    /// Requests each permission and waits until the player grants it, then opens the augmented-reality view.
    /// </summary>
    private static IEnumerator GotoAR()
    {
        var services = DeviceInfo.Current.Services;
        foreach (var permission in (string[])[CameraPermission, StoragePermission])
        {
            if (!services.HasPermission(permission))
                services.RequestPermission(permission);
            while (!services.HasPermission(permission))
                yield return null;
        }
        GlobalManager.instance.GotoState("AR");
    }
}
