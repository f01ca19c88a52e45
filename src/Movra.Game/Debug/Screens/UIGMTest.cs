namespace Movra.Game;

/// <summary>Tools for game masters: signing in as another player, test battles, replays and the socket log.</summary>
[RequiresChild("ContainerInput/ContainerInput_admintouid")]
[RequiresChild("ContainerInput/ContainerInput_worldid")]
[RequiresChild("ContainerInput/ContainerInput_adminsid")]
public class UIGMTest : SocketLogScreen
{
    private const string PasswordField = "ContainerInput_password";

    private static string pass_word_ok => DebugSettings.Get("gm_password");

    private TextInput BattleData => Input("check_battle_data_input");

    public static void Show() => OpenIfDebugging("GMTestUI");

    /// <summary>Signs in as another player. The server checks whether the game master is allowed to do this.</summary>
    public static void LoginGM(string uid, string k, string gmid)
    {
        if (uid == "" || k == "" || gmid == "")
            UIMgr.instance.ShowMessage("clan_search_3");
        else if (pass_word_ok != "")
            GlobalManager.instance.GotoState(
                "UserPlatformLogin",
                JsonTree.Create("GmInfo", JsonTree.Create("admintouid", uid, "worldid", k, "adminsid", gmid)));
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

    protected override void OnOpened(JsonTree ps)
    {
        base.OnOpened(ps);
        ShowTools(false);
    }

    private void ShowTools(bool isUnlocked)
    {
        Input(PasswordField).Text = "";
        xSubObject(PasswordField).SetActive(!isUnlocked);
        xSubObject("ContainerInput").SetActive(isUnlocked);
    }

    private void Confirm()
    {
        if (xSubObject(PasswordField).ActiveSelf)
            ShowTools(pass_word_ok != "" && Input(PasswordField).Text == pass_word_ok);
        else
            LoginGM(Input("ContainerInput_admintouid").Text, Input("ContainerInput_worldid").Text,
                Input("ContainerInput_adminsid").Text);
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
            if (data.GetString("attack_json") is { Length: > 0 } inner)
                data.SetSubJsonTree("replay", Parse(inner).GetSubJsonTree("replay"));
            DebugTools.CombatTests.GSStartPlaybackBattle(data);
        }
        catch (Exception e)
        {
            Log.Warning(e.Message);
            UIMgr.instance.ShowMessageBox("debug_battle_broken");
        }

        static JsonTree Parse(string json) =>
            JsonTree.Parse(json.Trim()) ?? throw new FormatException("the battle's data is no JSON");
    }
}
