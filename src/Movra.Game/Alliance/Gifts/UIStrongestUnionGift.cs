namespace Movra.Game;

/// <summary>The boxes that allies have earned for the player. One that isn't opened in time is lost.</summary>
public class UIStrongestUnionGift : XUnionUI
{
    private const int MilitaryEquipment = 3;

    private int m_waiting;

    protected override bool IsForMembers => true;

    public static void Show() =>
        ZubUnionController.GetUnionGiftView(static reply => UIMgr.instance.ShowUI("StrongestUnionGiftUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
        Poll(() => Reload([]));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("StoreValueBtn", UIStoredValue.Show);
        OnTap("clearBtn", () => ZubEmailController.DelAllUnionGift(Reload));
        OnTap("takeBtn", () => Mail.GetAllUnionGift(Reload));
        OnTap("DetailBtn", static () => ShowRules("desc_allianz_gift"));
        Listen("update_union_mail_num", () =>
        {
            if (IsActive() && Mail.GetMailRedNumByType(UnionRedPoint.Gift) != m_waiting)
                Reload([]);
        });
    }

    private static JsonTree RewardOf(JsonTree gift) => gift.GetSubJsonTree("reward", JsonTree.Empty);

    private static bool IsTakeable(JsonTree gift) => RewardOf(gift).IsEmpty && gift.GetInt("time") >= Now;

    private void Reload(JsonTree _) => ZubUnionController.GetUnionGiftView(reply =>
    {
        if (this != null)
            Draw(reply);
    });

    private void Draw(JsonTree view)
    {
        var all = view.GetObject("data") is JsonTree keyed
            ? keyed.SubTrees()
            : view.GetSubJsonTreeList("data").Select(static (gift, place) => (Key: $"{place}", Row: gift));
        var gifts = all.OrderByDescending(static gift => IsTakeable(gift.Row)).ToList();
        xWidget<XList>("gifts").Refill(gifts, (line, gift) => Draw(line, gift.Key, gift.Row));
        m_waiting = gifts.Count(static gift => IsTakeable(gift.Row));
        xButton("takeBtn").SetEnabled(m_waiting > 0);
        xButton("clearBtn").SetEnabled(gifts.Exists(static gift => !IsTakeable(gift.Row)));
        SetActive("tip", gifts.Count == 0);
    }

    private void Draw(SceneObject line, string key, JsonTree gift)
    {
        var item = UnionTexts.Item(gift.GetString("item"));
        var isTakeable = IsTakeable(gift);
        var button = line.GetWidget<Button>("btn");
        var quality = item.GetInt("quality");
        var countdown = line.GetWidget<XCountdown>("countdown");
        var colour = item.GetInt("type") == MilitaryEquipment
            ? XColorTable.EquipQualityToBBColor(quality)
            : XColorTable.ItemQualityToBBCode(quality);
        line.Name = key;
        line.SetSprite("box", item.GetString("iconName"));
        line.SetText("name", $"{colour}{Text(item.GetString("name"))}[-]");
        line.GetWidget<XList>("list").ShowItems(RewardOf(gift));
        line.SetActive("countdown", RewardOf(gift).IsEmpty);
        countdown.StopCountDown();
        if (isTakeable)
            countdown.RunUntil(gift.GetInt("time") + 1, () => Reload(gift));
        else
            countdown.Object.GetComponent<Label>().SetTextKey("word_Expired");
        button.SetTextKey(isTakeable ? "word_receive" : "word_Eliminate");
        button.SetButtonSpriteName(isTakeable ? "btn_lvse" : "btn_lanse");
        button.SetListener(
            isTakeable ? () => Mail.GetUnionGift(key, Reload) : () => ZubEmailController.DelUnionGift(key, Reload));
    }
}
