namespace Movra.Game;

/// <summary>Lets the player switch each kind of push notification on or off.</summary>
[RequiresChild("Panel")]
public class UINotifycationSetting : XUI
{
    private const int SectionCount = 12;

    public UINotifycationSetting() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("NotifycationSettingUI");

    /// <summary>Returns copies of all rows in a section, each with its "id" added.</summary>
    public static List<JsonTree> GetListByType(int type)
    {
        var table = ConfigManager.GetConfig("message_notice") ?? JsonTree.Empty;
        return table.GetKeys().FindAll(id => table.GetInt(id + ".type") == type).ConvertAll(id =>
        {
            var row = table.GetSubJsonTree(id)!.Clone();
            row["id"] = int.Parse(id, CultureInfo.InvariantCulture);
            return row;
        });
    }

    /// <summary>Whether the player has switched on the kind of notification with this id.</summary>
    public static bool GetState(int key) =>
        GlobalManager.main_actor!.GetPropController().GetInt($"notice_setting.{key}") == 1;

    /// <summary>Whether a kind of notification is left out because it only exists on the new map.</summary>
    public static bool IgnoreInOldMap(int id) => id is 26 or 27 && !GlobalManager.IS_NEW_MAP;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        for (var type = 1; type <= SectionCount; type++)
        {
            var notices = GetListByType(type).FindAll(row => !IgnoreInOldMap(row.GetInt("id")));
            if (notices.Count == 0 || FindChild($"Increase{type}")?.GetComponentInChildren<XList>() is not { } list)
                continue;
            list.Resize(notices.Count);
            foreach (var (i, row) in notices.Index())
                Fill(list[i].Object, row.GetInt("id"), row.GetString("key_1"));
        }
    }

    /// <summary>
    /// Fills a row with a kind of notification and its switch. The switch only changes once the server has accepted the
    /// new setting.
    /// </summary>
    private static void Fill(SceneObject cell, int id, string textKey)
    {
        var toggle = cell.GetWidget<Toggle>("switch");
        cell.GetWidget<Label>("name").SetTextKey(textKey);
        toggle.Value = GetState(id);
        var lord = GlobalManager.main_actor!.GetMainActorController();
        cell.Need("tap").SetListener(() => lord.reqNoticeSetting(id, GetState(id) ? 0 : 1, _ =>
        {
            if (toggle != null)
                toggle.Value = GetState(id);
        }));
    }
}
