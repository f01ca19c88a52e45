namespace Movra.Game;

/// <summary>Receives an event. The event is only valid during the call.</summary>
public delegate void CsCallbackFunc(XEvent e);

public delegate void UIEventCallback(JsonTree ps);

public delegate void XCallbackFunc(JsonTree ps);

public delegate void StdCallbackFunc();

public delegate void ObjCallbackFunc(SceneObject? go);
