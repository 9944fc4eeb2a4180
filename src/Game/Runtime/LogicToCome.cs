namespace Varrowmede.Runtime;

// Places of logic components whose work has not begun. Whoever builds one takes its line away and adds the real class.
public sealed class KMapPathLogic : KLogicBase;
