namespace Movra.Game;

/// <summary>Asks before diamonds are spent. The player can turn this question off for the rest of the day.</summary>
public class UIPromptCheckBox : XUI
{
    private JsonTree? m_question;

    public UIPromptCheckBox() => modal = MODAL_TYPE.MODAL;

    public static void Show(string tips, ZubShopController.EUseDiamondTipFlag type, UIEventCallback? cb_ok,
        UIEventCallback? cb_cancle) =>
            UIMgr.instance.ShowUI("PromptCheckBox",
                JsonTree.Create("tips", tips, "type", (int)type, "cb_ok", cb_ok, "cb_cancle", cb_cancle));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_question = e.ps;
        xLabel("Message").Text = e.ps.GetString("tips");
        xWidget<Toggle>("checkbox_bg").Value = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btnOk").SetListener(() =>
        {
            if (xWidget<Toggle>("checkbox_bg").Value)
                ZubShopController.SilenceDiamondTip(
                    (ZubShopController.EUseDiamondTipFlag)(m_question?.GetInt("type") ?? 0));
            InvokeCallbackAndClose("cb_ok");
        });
        xButton("btnCancle").SetListener(() => InvokeCallbackAndClose("cb_cancle"));
    }

    private void InvokeCallbackAndClose(string name)
    {
        var answeredQuestion = m_question;
        answeredQuestion?.GetUIEventCallback(name)?.Invoke(JsonTree.Empty);
        // Keeps the box open if the callback has shown another question in it.
        if (answeredQuestion == m_question)
            CloseUI();
    }
}
