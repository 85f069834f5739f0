import './badDisk'
import '../messageWorker'
