import { CustomButton } from '../form/CustomButton'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'

export interface Proposal {
  title: string
  message: string
  positive: string
  negative: string
}

interface Look {
  text: 'centred' | 'aligned'
  positive: 'raised' | 'light'
}

/** Proposes one action, with its buttons one below the other. False for anything but a yes. */
export async function openProposal(proposal: Proposal, look: Look): Promise<boolean> {
  const { title, message, positive, negative } = proposal
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles[look.text]}>
        <h2>{title}</h2>
        <p>{message}</p>
        <div className={styles.below}>
          <CustomButton look={look.positive} onClick={() => close(true)}>
            {positive}
          </CustomButton>
          <CustomButton look="plain" onClick={() => close(false)}>
            {negative}
          </CustomButton>
        </div>
      </div>
    ),
    { label: title },
  )
  return answer === true
}
