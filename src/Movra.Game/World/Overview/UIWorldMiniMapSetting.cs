/*
 * Edits one setting, whether members' positions are limited, starting from the value passed to
 * Show. Confirm sends a changed value to the server and passes the reply's value on to
 * UIWorldMiniMap, so that the next opening starts from it.
 */
namespace Movra.Game;

/// <summary>Lets the leader of an alliance hide the members' positions from lower ranks.</summary>
public sealed class UIWorldMiniMapSetting : PlayerScreen
{
    private XCheckBox limitBox => xWidget<XCheckBox>("viewLimit");

    private bool WasLimited => Args.GetInt("view") == 1;

    public static void Show(int view) => UIMgr.instance.ShowUI("WorldMiniMapSettingUI", JsonTree.Create("view", view));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OK", Confirm);
        limitBox.SetListener(_ =>
        {
            // A disabled box still reports taps, which are answered with a message.
            if (limitBox.disable)
                ShowMessage(Text("Maincity_1_86"));
        });
    }

    protected override void Draw()
    {
        limitBox.Init(WasLimited);
        limitBox.SetDisable(!Player.Need<ZubUnionController>().IsLeader);
    }

    private void Confirm()
    {
        // An unchanged box needs no request; this also covers players for whom Draw has disabled
        // it.
        if (limitBox.isCheck == WasLimited)
        {
            CloseUI();
            return;
        }
        GlobalManager.requestMgr.Request("GroupAction.setMapViewFlag",
            JsonTree.Create("view", limitBox.isCheck ? 1 : 0),
            (_, _, _, reply) =>
            {
                UIMgr.instance.OnEvent(UIWorldMiniMap.Screen, "UpdateInfo",
                    JsonTree.Create("view", reply.GetInt("view")));
                CloseUI();
            });
    }
}
