namespace Movra.Game;

/// <summary>The cell of a dungeon in a list, with the stars won there. The table "dungeons" is optional.</summary>
public sealed class XDungeon : XUIBehaviour
{
    private XTextureWithMask Icon => xWidget<XTextureWithMask>("Icon");

    public void SetDungeon(string dungeonID) =>
        SetDungeon(ConfigManager.GetConfig("dungeons", dungeonID) ?? JsonTree.Empty);

    public void SetDungeon(JsonTree row)
    {
        Clear();
        SetLock(false);
        Icon.SetTextureBySpriteName(row.GetString("icon"));
        FindWidget<Label>("Name").SetTextKey(row.GetString("name"));
    }

    public void Clear()
    {
        SetGray(false);
        Object.SetActive("Process", false);
        Object.SetActive("Perfect", false);
        Object.NeedInChildren<Button>().Enabled = true;
    }

    public void SetLock(bool b)
    {
        Object.SetActive("Lock", b);
        Object.SetActive("Icon", !b);
    }

    public void SetGray(bool b) => Icon.SetGray(b);

    public void SetProcess(int curStar, int countStar)
    {
        Object.SetActive("Process", true);
        var bar = xWidget<XSmoothSlideBar>("Process");
        bar.SetTargetValue(countStar > 0 ? (float)curStar / countStar : 0);
        bar.SetText($"{curStar}/{countStar}");
        Object.SetActive("Perfect", curStar == countStar);
    }

    public void SetListener(JsonTree userdata, UIEventCallback cb) => Object.SetListener(() => cb(userdata));
}
