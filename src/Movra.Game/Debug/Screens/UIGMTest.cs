namespace Movra.Game;

/// <summary>Tools for game masters: signing in as another player, test battles, replays and the socket log.</summary>
[RequiresChild("ContainerInput/ContainerInput_admintouid")]
[RequiresChild("ContainerInput/ContainerInput_worldid")]
[RequiresChild("ContainerInput/ContainerInput_adminsid")]
public class UIGMTest : SocketLogScreen
{
    private const string PasswordField = "ContainerInput_password";

    /// <summary>The password from the debug settings. If it is empty, the tools stay locked.</summary>
    private static string pass_word_ok => DebugSettings.Get("gm_password");

    private TextInput BattleData => FindInput("check_battle_data_input");

    public static void Show() => OpenIfDebugging("GMTestUI");

    /// <summary>Signs in as another player. The server checks whether the game master is allowed to do this.</summary>
    public static void LoginGM(string uid, string kingdomId, string gameMasterId)
    {
        if (uid == "" || kingdomId == "" || gameMasterId == "")
            UIMgr.instance.ShowMessage("clan_search_3");
        else if (pass_word_ok != "")
            GlobalManager.instance.GotoState(
                "UserPlatformLogin",
                JsonTree.Create("GmInfo",
                    JsonTree.Create("admintouid", uid, "worldid", kingdomId, "adminsid", gameMasterId)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn_ok").SetListener(Confirm);
        xButton("auto_battle").SetListener(() =>
        {
            CloseUI();
            DebugTools.CombatTests.AutoTestCombat(500);
        });
        xButton("check_battle").SetListener(ReplayBattle);
        xButton("clear_check_battle").SetListener(() => BattleData.Text = "");
        xButton("test_crash").SetListener(static () =>
        {
            Log.Info("shu zu yue jie");
            var five = new int[5];
            Log.Info("shu zu yue jie 2 " + five[6]);
        });
    }

    protected override void OnOpened(JsonTree arguments)
    {
        base.OnOpened(arguments);
        ShowTools(false);
    }

    private void ShowTools(bool isUnlocked)
    {
        FindInput(PasswordField).Text = "";
        xSubObject(PasswordField).SetActive(!isUnlocked);
        xSubObject("ContainerInput").SetActive(isUnlocked);
    }

    private void Confirm()
    {
        if (xSubObject(PasswordField).ActiveSelf)
            ShowTools(pass_word_ok != "" && FindInput(PasswordField).Text == pass_word_ok);
        else
            LoginGM(FindInput("ContainerInput_admintouid").Text, FindInput("ContainerInput_worldid").Text,
                FindInput("ContainerInput_adminsid").Text);
    }

    private void ReplayBattle()
    {
        if (BattleData.Text.Trim() is not { Length: > 0 } text)
        {
            UIMgr.instance.ShowMessageBox("debug_battle_empty");
            return;
        }
        try
        {
            var data = Parse(text);
            if (data.GetString("attack_json") is { Length: > 0 } replayJson)
                data.SetSubJsonTree("replay", Parse(replayJson).GetSubJsonTree("replay"));
            DebugTools.CombatTests.GSStartPlaybackBattle(data);
        }
        catch (Exception e)
        {
            Log.Warning(e.Message);
            UIMgr.instance.ShowMessageBox("debug_battle_broken");
        }

        static JsonTree Parse(string json) =>
            JsonTree.Parse(json.Trim()) ?? throw new FormatException("the battle's data isn't JSON");
    }
}
