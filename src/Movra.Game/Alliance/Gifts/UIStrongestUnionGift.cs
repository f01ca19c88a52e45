namespace Movra.Game;

/// <summary>
/// Lists the gift boxes that other members have earned for the player. Boxes that aren't opened in time expire.
/// </summary>
public class UIStrongestUnionGift : XUnionUI
{
    private const int MilitaryEquipment = 3;

    private int m_claimableCount;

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
            if (IsActive() && Mail.GetMailRedNumByType(UnionRedPoint.Gift) != m_claimableCount)
                Reload([]);
        });
    }

    private static JsonTree GetReward(JsonTree gift) => gift.GetSubJsonTree("reward", JsonTree.Empty);

    private static bool IsClaimable(JsonTree gift) => GetReward(gift).IsEmpty && gift.GetInt("time") >= Now;

    private void Reload(JsonTree _) => ZubUnionController.GetUnionGiftView(reply =>
    {
        if (this != null)
            Draw(reply);
    });

    private void Draw(JsonTree reply)
    {
        var all = reply.GetObject("data") is JsonTree giftsByKey
            ? giftsByKey.SubTrees()
            : reply.GetSubJsonTreeList("data").Select(static (gift, index) => (Key: $"{index}", Row: gift));
        var gifts = all.OrderByDescending(static gift => IsClaimable(gift.Row)).ToList();
        xWidget<XList>("gifts").Refill(gifts, (line, gift) => Draw(line, gift.Key, gift.Row));
        m_claimableCount = gifts.Count(static gift => IsClaimable(gift.Row));
        xButton("takeBtn").SetEnabled(m_claimableCount > 0);
        xButton("clearBtn").SetEnabled(gifts.Exists(static gift => !IsClaimable(gift.Row)));
        SetActive("tip", gifts.Count == 0);
    }

    private void Draw(SceneObject line, string key, JsonTree gift)
    {
        var item = UnionTexts.GetItemRow(gift.GetString("item"));
        var isClaimable = IsClaimable(gift);
        var button = line.GetWidget<Button>("btn");
        var quality = item.GetInt("quality");
        var countdown = line.GetWidget<XCountdown>("countdown");
        var colour = item.GetInt("type") == MilitaryEquipment
            ? XColorTable.EquipQualityToBBColor(quality)
            : XColorTable.ItemQualityToBBCode(quality);
        line.Name = key;
        line.SetSprite("box", item.GetString("iconName"));
        line.SetText("name", $"{colour}{Text(item.GetString("name"))}[-]");
        line.GetWidget<XList>("list").ShowItems(GetReward(gift));
        line.SetActive("countdown", GetReward(gift).IsEmpty);
        countdown.StopCountDown();
        if (isClaimable)
            countdown.RunUntil(gift.GetInt("time") + 1, () => Reload(gift));
        else
            countdown.Object.GetComponent<Label>().SetTextKey("word_Expired");
        button.SetTextKey(isClaimable ? "word_receive" : "word_Eliminate");
        button.SetButtonSpriteName(isClaimable ? "btn_lvse" : "btn_lanse");
        button.SetListener(
            isClaimable ? () => Mail.GetUnionGift(key, Reload) : () => ZubEmailController.DelUnionGift(key, Reload));
    }
}
