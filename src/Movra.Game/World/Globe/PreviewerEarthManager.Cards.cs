namespace Movra.Game;

// The labels of the globes and the cards of the kingdoms.
public sealed partial class PreviewerEarthManager
{
    private const int FrontDepth = 50;

    // Widths of a card, including a margin to the picture's edge.
    private const float OpenCardWidth = 324, FoldedCardWidth = 100;

    private readonly Stack<Widget> m_kingdomUIs = [];

    /// <summary>The angle between a kingdom and the camera at which its card disappears, in degrees.</summary>
    public float fieldAngle { get; set; } = 80;

    /// <summary>The angle between a kingdom and the camera at which its card begins to fade, in degrees.</summary>
    public float transAngle { get; set; } = 60;

    public float minUIScale { get; set; } = 0.5f;

    private float curUIScale =>
        float.Lerp(minUIScale, 1,
            Math.Clamp((Distance - macroscopicViewDis) / (mainViewDis - macroscopicViewDis), 0, 1));

    private void UpdateCards()
    {
        foreach (var earth in m_earthList)
        {
            var showsLabel = m_curState == State.MacroscopicView
                || m_curState == State.None && !ReferenceEquals(earth, m_current);
            earth.EarthUI.SetActive(showsLabel && Math.Abs(earth.Id - m_nearestIndex) <= 1);
            if (showsLabel)
                MoveOver(earth.EarthUI, earth.EarthGo);
        }
        if (m_curState == State.MacroscopicView)
            return;
        var globeCentre = m_current!.EarthTrans.Position;
        var toCamera = Vector3.Normalize(Camera.Transform.Position - globeCentre);
        var front = (KingdomData?)null;
        var frontAngle = transAngle;
        foreach (var kingdom in m_current.KingdomDatas)
            if (AngleOf(kingdom) is var angle && angle < frontAngle)
                (front, frontAngle) = (kingdom, angle);
        foreach (var kingdom in m_current.KingdomDatas)
        {
            var angle = AngleOf(kingdom);
            if (angle >= fieldAngle)
            {
                ReleaseCard(kingdom);
                continue;
            }
            var card = kingdom.KingdomUI ??= CreateCard(kingdom);
            card.Alpha = Math.Min(1, (fieldAngle - angle) / (fieldAngle - transAngle));
            card.Object.SetScale(curUIScale);
            SetCardOpen(kingdom, ReferenceEquals(kingdom, front));
            MoveOver(card.Object, kingdom.KingdomPoint);
            KeepCardInside(kingdom);
        }

        float AngleOf(KingdomData kingdom)
        {
            var facing =
                Vector3.Dot(Vector3.Normalize(kingdom.KingdomPoint.Transform.Position - globeCentre), toCamera);
            return MathF.Acos(Math.Clamp(facing, -1, 1)) * Rotations.DegreesPerRadian;
        }
    }

    /// <summary>
    /// Opens or folds a kingdom's card. Only the kingdom in front has an open card, which covers the others.
    /// </summary>
    private static void SetCardOpen(KingdomData kingdom, bool isOpen)
    {
        if (kingdom.IsExpanded == isOpen)
            return;
        kingdom.IsExpanded = isOpen;
        var card = kingdom.KingdomUI!.Object;
        card.SetActive("Number", !isOpen);
        card.SetActive("Details", isOpen);
        WidgetTree.AddDepth(card, isOpen ? FrontDepth : -FrontDepth);
    }

    private void KeepCardInside(KingdomData kingdom)
    {
        var card = kingdom.KingdomUI!.Transform;
        var maxOffset = (m_picture.Width - (kingdom.IsExpanded ? OpenCardWidth : FoldedCardWidth) * curUIScale) / 2;
        card.LocalPosition = card.LocalPosition with { X = Math.Clamp(card.LocalPosition.X, -maxOffset, maxOffset) };
    }

    private void MoveOver(SceneObject card, SceneObject point)
    {
        var viewportPoint = Camera.WorldToViewport(point.Transform.Position);
        card.Transform.LocalPosition = new Vector3((viewportPoint.X - 0.5f) * m_picture.Width,
            (viewportPoint.Y - 0.5f) * m_picture.Height, 0);
    }

    /// <summary>
    /// Returns a card for a kingdom, from the pool if possible, and makes the kingdom respond to taps.
    /// </summary>
    private Widget CreateCard(KingdomData kingdom)
    {
        Widget? card;
        while (m_kingdomUIs.TryPop(out card) && card == null)
        {
        }
        card = card != null ? card : UIRoot.Need("earth_kingdom_item").Clone(UIRoot).Need<Widget>();
        card.Object.Name = $"kingdomInfo{kingdom.Kid}";
        card.Object.SetActive(true);
        kingdom.KingdomPoint.SetActive(true);
        KingdomCard.Fill(card.Object, kingdom.serverDara, kingdom.Kid == CurKid, IsHotKingdom(kingdom.Kid));
        return card;
    }

    private void ReleaseCard(KingdomData kingdom)
    {
        if (kingdom.KingdomUI is { IsDestroyed: false } card)
        {
            SetCardOpen(kingdom, false);
            card.Object.Name = "kingdomInfoUI";
            card.Object.SetActive(false);
            kingdom.KingdomPoint.SetActive(false);
            m_kingdomUIs.Push(card);
        }
        kingdom.KingdomUI = null;
    }

    private void HideKingdomCards(PreviewerEarth earth) => earth.KingdomDatas.ForEach(ReleaseCard);
}
