namespace Movra.Game;

/// <summary>Shows a tarot card, and animates its flip and its shuffle.</summary>
public sealed class UITarotItem(SceneObject root)
{
    private const float flipTime = 0.15f, moveTime = 0.3f;

    private readonly SceneObject _card = root.Need("Card");

    public SceneObject Root => root;

    /// <summary>Stops the card's animations, puts the card back in its position and removes its tap listener.</summary>
    public void Reset()
    {
        Tween.StopAll(_card);
        _card.Transform.ResetLocal();
        root.SetListener(null);
    }

    /// <param name="card">The card's table row; null shows a question mark.</param>
    public void ShowForward(JsonTree? card)
    {
        var multiple = card?.GetString("multiple") ?? "";
        _card.ShowOnly("Forward");
        root.SetActive("QuestionMark", card is null);
        root.SetActive("FxBigReward", card?.GetInt("big_gift") == 1);
        root.SetText("Forward/Multiple", multiple.Length > 0 ? "x" + multiple : "");
        root.SetActive("vb", card != null && multiple.Length == 0);
        if (card != null && multiple.Length == 0)
            root.ShowItem(card.Goods("reward")[0]);
    }

    /// <param name="price">The price in stones; null if the card is free.</param>
    public void ShowBack(string? price)
    {
        _card.ShowOnly("Back");
        root.SetActive("Free", price is null);
        root.SetActive("DivinationStoneInfo", price != null);
        root.SetText("Num", price ?? "");
    }

    /// <param name="halfCallBack">Called halfway through the flip, when neither side of the card can be seen.</param>
    public void FlipItemTween(Action halfCallBack, Action finishCallBack, bool showFlipEffect) =>
        Tween.Scale(_card, new Vector3(0.01f, 1, 1), flipTime).Then(() =>
        {
            halfCallBack();
            Tween.Scale(_card, Vector3.One, flipTime).Then(() =>
            {
                if (showFlipEffect)
                    UIMgr.instance.PlayFX(root.Need<Widget>(), "ui/zhuanpan_bom", 0.5f);
                finishCallBack();
            });
        });

    /// <summary>Turns the card face down, then moves it to the pile and back.</summary>
    public void ShuffleTween(Vector3 targetPoint, Action callBack) => FlipItemTween(
        () => ShowBack(null),
        () => Tween.Position(_card, targetPoint, moveTime)
            .Then(() => Tween.LocalPosition(_card, Vector3.Zero, moveTime).Then(callBack)),
        showFlipEffect: false);
}
