namespace Movra.Game;

/// <summary>Lists the goods that the alchemist has made recently.</summary>
public class UIAlchemyRecord : PlayerScreen
{
    public static void ShowUI() => UIMgr.instance.ShowUI("AlchemyRecordUI");

    [Callable]
    public void UpdateList(JsonTree reply)
    {
        var log = reply.GetSubJsonTreeList("logList");
        SetActive("no_record", log.Count == 0);
        xWidget<XList>("xlist").Fill(log, static (row, entry) =>
        {
            row.SetText("txt_time", TimeMgr.instance.UnixTimeStampToDateTime(entry.GetInt("time"))
                .ToString("yyyy-MM-dd\nHH:mm:ss", CultureInfo.InvariantCulture));
            row.GetWidget<XList>("item_list").Fill(
                entry.GetAmounts("rewardList"), static (box, item) =>
                    box.Need<XZubViewBox>().SetItem(item.Id, item.Amount));
        });
    }

    protected override void Draw() => City.GetAlchemyView(WhileOpen(UpdateList));
}
